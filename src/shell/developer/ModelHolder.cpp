/*
 * Shows one slug rig at a time under a turning parent, and lets pointer input turn it and zoom the
 * camera. The public ChangeRig stores what describes the slug, and the private one replaces the
 * rig from that, so a respawn needs no arguments. The public one has to come first, since the Play
 * methods and a drag need a rig.
 */
#include "shell/developer/ModelHolder.h"

#include "base/Clock.h"
#include "data/Damage.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/input/Screen.h"
#include "schema/design_generated.h"
#include "stage/effects/TeamRing.h"

void ModelHolder::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _screen = &services.Get<Screen>();
    _rigs = &services.Get<Factory<ArenaSlugRig, ArenaSlugRigConfig>>();
    _pinching = Object().Get<PinchInputModule>();
    Object().Get<PinchInputModule>()->AddHandler(*this);
    Object().Get<SinglePointerInputModule>()->AddHandler(*this);
}

void ModelHolder::Update()
{
    _frameTimes.Publish({Fixed(_clock->FrameTime())});
}

void ModelHolder::ChangeRig(Data::Record<Data::UnitAgentData> agent, const TeamColor& playerColor,
                            const TeamColor& teamColor)
{
    // The config keeps pointers to both colours and is used again at each respawn, so the caller's
    // colours must live as long as this slug is shown.
    _config = {Data::Text(agent->ResId()), _frameTimes, &playerColor, &teamColor};
    _sizeScale = agent->SizeScale();
    _moveSpeed = Data::At(agent->Stats(), 0)->MoveSpeed();
    Ring->Show(teamColor, _sizeScale);
    ChangeRig();
}

void ModelHolder::ChangeRig()
{
    if (_rig)
        _rig->Finish();
    _rig = _rigs->Create(_config);
    _rig->Object().SetParent(RootParent);
    _rig->Object().SetLocalPosition({});
    _rig->Object().SetLocalScale(Vector3{1, 1, 1} * _sizeScale);
    _rig->SetMovement(Forward(), _moveSpeed / 2);
    _rig->PlayAnimSpawn();
}

void ModelHolder::PlaySpawn()
{
    ChangeRig();
    _rig->PlayAnimDeath();
    _rig->PlayAnimSpawn();
}

void ModelHolder::PlayTakeDamage()
{
    _rig->PlayAnimTakeDamage(QvSim::Damage(1, 0, 0, 0, 0, 0)); // none would look like healing
}

Vector3 ModelHolder::Forward() const
{
    return RootParent->Rotation() * Vector3{0, 0, 1};
}

void ModelHolder::OnDrag(const SinglePointerDrag& drag)
{
    if (_pinching->IsPinching())
        return;
    // A drag of 100 pixels to the right at 2 pixels per point is 50 points, which at 0.7 turns the
    // slug by -35 degrees.
    const float degrees = -drag.DeltaScreenPos().X / _screen->PixelsPerPoint * RotationSpeed;
    RootParent->SetLocalRotation(Quaternion::Euler(0, degrees, 0) * RootParent->LocalRotation());
    _rig->InitialFaceDirection(Forward());
}

void ModelHolder::OnPinchChange(const Pinch& pinch)
{
    // Fingers that move from 100 to 200 apart halve the field of view, say from 8 to 4. A gap of
    // zero now would divide by zero, and one before would throw the zoom to its limit.
    if (pinch.ScreenGapDist > 0 && pinch.ScreenGapPrevious > 0)
        Zoom(MainCamera->FieldOfView * pinch.ScreenGapPrevious / pinch.ScreenGapDist);
}

void ModelHolder::OnWheel(const PointerEvent& event)
{
    Zoom(MainCamera->FieldOfView - event.Wheel.Y * ZoomSpeed);
}

void ModelHolder::Zoom(float fieldOfView)
{
    MainCamera->FieldOfView = std::clamp(fieldOfView, LeastFieldOfView, GreatestFieldOfView);
}
