#include "stage/places/Stroller.h"

#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/container/Factory.h"
#include "engine/draw/RingRenderer.h"
#include "stage/places/Place.h"
#include "stage/rigs/ArenaSlugRig.h"

namespace
{
constexpr float ShadowRadius = 0.42f;
constexpr float LongestRest = 4; // in seconds
} // namespace

Stroller& Stroller::AddTo(Place& place, const Config& config)
{
    Container& services = place.Object().Services();
    ArenaSlugRig& rig = *services.Get<Factory<ArenaSlugRig, ArenaSlugRigConfig>>().Create(
        {config.ResourceId, services.Get<Observable<ArenaDeltaTime>>(), config.Colors});
    auto& stroller = *place.Object()
                          .AddChild(config.ResourceId,
                                    [&](SceneObject& object) {
                                        object.SetPosition(place.RandomWalkable());
                                        RingRenderer::AddShadow(object, ShadowRadius * config.SizeScale);
                                        object.Add<Stroller>();
                                    })
                          .Get<Stroller>();
    rig.Object().SetParent(&stroller.Object());
    rig.Object().SetLocalScale(Vector3{1, 1, 1} * config.SizeScale);
    stroller._rig = &rig;
    stroller._speed = config.MoveSpeed;
    return stroller;
}

void Stroller::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _place = Object().GetAbove<Place>();
    _goal = Object().Position();
    _restsFor = Random::Range(0.0f, LongestRest);
}

void Stroller::Update()
{
    const Vector3 way = _goal - Object().Position();
    const float left = Magnitude(way), step = _speed * _clock->FrameTime();
    if (left > step) {
        Object().SetPosition(Object().Position() + way * (step / left));
        return _rig->SetMovement(way / left, _speed);
    }
    _rig->SetMovement(_rig->DirectionNormalized(), 0);
    if ((_restsFor -= _clock->FrameTime()) > 0)
        return;
    _restsFor = Random::Range(0.0f, LongestRest);
    _goal = _place->RandomWalkable();
}
