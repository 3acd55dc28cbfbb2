#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "engine/container/Factory.h"
#include "engine/container/Injectable.h"
#include "engine/scene/Component.h"
#include "shell/developer/PointerInputModules.h"
#include "stage/rigs/ArenaSlugRig.h"

class Clock;
class Screen;
class TeamRing;

// Holds the slug that is looked at: it turns with the finger or the mouse, and comes nearer with two fingers or the
// wheel.
class ModelHolder final : public Component,
                          public ISinglePointerInputHandler,
                          public IPinchInputHandler,
                          public IWheelHandler
{
public:
    static constexpr float LeastFieldOfView = 1, GreatestFieldOfView = 16;

    SceneObject* RootParent = nullptr; // turns; set by the template, like what follows
    TeamRing* Ring = nullptr;          // in the colours of its team
    Camera* MainCamera = nullptr;
    float RotationSpeed = 0.7f; // degrees for a point of the screen
    float ZoomSpeed = 0.6f;     // degrees for a notch of the wheel

    void ChangeRig(Data::Record<Data::UnitAgentData> agent, const TeamColor& playerColor, const TeamColor& teamColor);
    void Respawn() { ChangeRig(); }
    void PlaySpawn();
    void PlayDeath() { _rig->PlayAnimDeath(); }
    void PlayTakeDamage();
    void PlayUseAbility() { _rig->PlayAnimUseAbility(Forward()); }
    void PlayIdle() { _rig->PlayAnimIdle(); }
    void PlayMarch() { _rig->PlayAnimMarch(); }

    void Inject(Container& services) override;
    void Update() override;
    void OnDrag(const SinglePointerDrag& drag) override;
    void OnPinchChange(const Pinch& pinch) override;
    void OnWheel(const PointerEvent& event) override;

private:
    void ChangeRig(); // anew, as it is
    Vector3 Forward() const;
    void Zoom(float fieldOfView);

    const Clock* _clock = nullptr;
    const Screen* _screen = nullptr;
    const PinchInputModule* _pinching = nullptr; // on the same object
    Factory<ArenaSlugRig, ArenaSlugRigConfig>* _rigs = nullptr;
    Subject<ArenaDeltaTime> _frameTimes;
    ArenaSlugRigConfig _config;
    float _sizeScale = 1;
    float _moveSpeed = 0;
    ArenaSlugRig* _rig = nullptr;
};
