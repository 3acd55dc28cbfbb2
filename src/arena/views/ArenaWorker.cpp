#include "arena/views/ArenaWorker.h"

#include "arena/rigs/ArenaSlugRig.h"
#include "arena/views/ArenaTransformInterpolator.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/OwnerLook.h"
#include "arena/views/TeamRing.h"
#include "base/Clock.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/draw/RingRenderer.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/kinds/WorkerAgentDI.h"

namespace
{
constexpr float WorkerHeight = 0.8f;
} // namespace

Template ArenaWorkerTemplate()
{
    return {"Worker", [](SceneObject& object) {
                object.Add<ArenaWorker>();
                object.Add<ArenaTransformInterpolator>();
                RingRenderer::AddShadow(object, 0.3f);
                object.Add<TeamRing>(0.7f);
                AddSlugBody(object);
                SceneObject& above = object.AddChild("Above");
                above.SetLocalPosition({0, WorkerHeight + 0.1f, 0});
                above.Add<ArenaUnitHealthBar>().Width = 0.7f;
            }};
}

void ArenaWorker::Inject(Container& services)
{
    _services = &services;
    _worker = &services.Get<const QvSim::WorkerAgent>();
    _rig = Object().GetBelow<ArenaSlugRig>(true);
}

void ArenaWorker::Awake()
{
    const OwnerLook look = OwnerLook::Of(_worker->Owner(), *_services);
    const PicturePtr picture = _services->Get<Assets>().Get<Picture>("WorkerIcons/" + _worker->Data->ResId);
    _rig->Configure({.Front = picture}, look.Tint, WorkerHeight);
    Object().Get<TeamRing>()->Show(*look.Colors);
    Object().GetBelow<ArenaUnitHealthBar>(true)->Configure({.Body = &_worker->Body, .Colors = look.Colors});
    Object().Get<ArenaTransformInterpolator>()->Follow(*_worker);
    _posCurrent = Object().Position();
}

void ArenaWorker::Update()
{
    const Vector3 way = Object().Position() - _posCurrent;
    const float seconds = _services->Get<Clock>().FrameTime();
    _rig->SetMovement(Normalized(way), seconds > 0 ? Magnitude(way) / seconds : 0);
    _posCurrent = Object().Position();
}

void ArenaWorker::RefreshHealthBar()
{
    Object().GetBelow<ArenaUnitHealthBar>(true)->Refresh();
}
