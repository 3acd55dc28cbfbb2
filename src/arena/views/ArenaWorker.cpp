/*
 * Shows a worker of the simulation: Awake dresses the rig and starts the interpolator, and Update
 * then derives the rig's movement from how far the object has come since the last frame. The
 * simulation is only read here. Inject must come first, as Awake relies on the pointers it stores.
 */
#include "arena/views/ArenaWorker.h"

#include "arena/views/ArenaTransformInterpolator.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/OwnerLook.h"
#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "stage/effects/TeamRing.h"
#include "stage/rigs/ArenaWorkerRig.h"

namespace
{
constexpr float AboveWorker = 0.9f;
} // namespace

Template ArenaWorkerTemplate()
{
    return {"Worker", [](SceneObject& object) {
                object.Add<ArenaWorker>();
                object.Add<ArenaTransformInterpolator>();
                RingRenderer::AddShadow(object, 0.3f);
                object.Add<TeamRing>(0.7f);
                object.AddChild(ArenaWorkerRigTemplate());
                SceneObject& above = object.AddChild("Above");
                above.SetLocalPosition({0, AboveWorker, 0});
                above.Add<ArenaUnitHealthBar>().Width = 0.7f;
            }};
}

void ArenaWorker::Inject(Container& services)
{
    _services = &services;
    _clock = &services.Get<Clock>();
    _worker = &services.Get<const QvSim::WorkerAgent>();
    _rig = Object().GetBelow<ArenaWorkerRig>(true);
}

void ArenaWorker::Awake()
{
    const OwnerLook look = OwnerLook::Of(_worker->Owner(), *_services);
    ShowLoad();
    Object().Get<TeamRing>()->Show(*look.Colors);
    Object().GetBelow<ArenaUnitHealthBar>(true)->Configure({.Body = &_worker->Body, .Colors = look.Colors});
    Object().Get<ArenaTransformInterpolator>()->Follow(*_worker);
    // Taken after Follow, so that a placement done there does not count as walking in the first
    // Update.
    _posCurrent = Object().Position();
}

void ArenaWorker::ShowLoad()
{
    _isLoaded = _worker->CarriedResources > 0;
    _rig->Wear(_worker->Data->ResId, _isLoaded, OwnerLook::Of(_worker->Owner(), *_services).Tint);
}

void ArenaWorker::Update()
{
    // The rig is dressed anew only when the load appears or is gone, not on each change of its
    // amount.
    if (_isLoaded != (_worker->CarriedResources > 0))
        ShowLoad();
    const Vector3 way = Object().Position() - _posCurrent;
    const float seconds = _clock->FrameTime();
    const float length = Magnitude(way);
    // Both tests guard the division and the normalizing. A way of 0.05 in 0.02 seconds gives a
    // speed of 2.5. A worker that stands still keeps its last direction at speed 0.
    if (length > 0 && seconds > 0)
        _rig->SetMovement(Normalized(way), length / seconds);
    else
        _rig->SetMovement(_rig->DirectionNormalized(), 0);
    _posCurrent = Object().Position();
}

void ArenaWorker::RefreshHealthBar()
{
    Object().GetBelow<ArenaUnitHealthBar>(true)->Refresh();
}
