#include "stage/places/Stroller.h"

#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/container/Factory.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "stage/places/Place.h"
#include "stage/rigs/ArenaSlugRig.h"

#include <limits>

namespace
{
constexpr float ShadowRadius = 0.42f;
constexpr float LongestRest = 4; // in seconds
const Vector3 TowardsPlayer = Normalized(Vector3{-1, 0, -1});
} // namespace

Stroller& Stroller::AddTo(Place& place, const Config& config)
{
    Container& services = place.Object().Services();
    ArenaSlugRig& rig = *services.Get<Factory<ArenaSlugRig, ArenaSlugRigConfig>>().Create(
        {config.ResourceId, services.Get<Observable<ArenaDeltaTime>>(), config.Colors});
    auto& stroller = *place.Object()
                          .AddChild(config.ResourceId,
                                    [&](SceneObject& object) {
                                        RingRenderer::AddShadow(object, ShadowRadius * config.SizeScale);
                                        object.Add<Stroller>();
                                    })
                          .Get<Stroller>();
    rig.Object().SetParent(&stroller.Object());
    rig.Object().SetLocalScale(Vector3{1, 1, 1} * config.SizeScale);
    for (SpriteRenderer* body : rig.Object().GetAllBelow<SpriteRenderer>(true))
        body->HasRim = false; // which tells whose it is in a battle
    stroller._rig = &rig;
    stroller._speed = config.MoveSpeed;
    return stroller;
}

void Stroller::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _place = Object().GetAbove<Place>();
    _goal = ChooseGoal();
    Object().SetPosition(_goal);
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
    _rig->SetMovement(TowardsPlayer, 0);
    if ((_restsFor -= _clock->FrameTime()) > 0)
        return;
    _restsFor = Random::Range(0.0f, LongestRest);
    _goal = ChooseGoal();
}

// Of some places the one that is farthest from where others are or go.
Vector3 Stroller::ChooseGoal() const
{
    constexpr int attempts = 8;
    const auto others = _place->Object().GetAllBelow<Stroller>();
    const auto roomAt = [&](const Vector3& place) {
        float least = std::numeric_limits<float>::max();
        for (const Stroller* other : others)
            if (other != this)
                least = std::min({least, Distance(place, other->_goal), Distance(place, other->Object().Position())});
        return least;
    };
    Vector3 best = _place->RandomWalkable();
    float mostRoom = roomAt(best);
    for (int attempt = 1; attempt < attempts; ++attempt) {
        const Vector3 place = _place->RandomWalkable();
        if (const float room = roomAt(place); room > mostRoom) {
            best = place;
            mostRoom = room;
        }
    }
    return best;
}
