#include "stage/places/Stroller.h"

#include "base/Clock.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "engine/container/Factory.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "stage/places/Place.h"
#include "stage/rigs/ArenaSlugRig.h"

#include <algorithm>
#include <vector>

namespace
{
constexpr float ShadowRadius = 0.42f;
constexpr float LargestOnASeat = 1.5f;
constexpr float Beside = 1.2f;                     // in tiles: at most this far apart, two keep each other company
constexpr float ShortestRest = 2, LongestRest = 8; // in seconds
constexpr int MostOnTheirWay = 3;                  // more would soon be a crowd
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
                                        object.Add<Stroller>()._isLarge = config.SizeScale > LargestOnASeat;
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
    const std::vector<Vector3> free = FreeSeats();
    _seat = free.empty() ? _place->Seats().front() : free.front();
    _restsFor = Random::Range(ShortestRest, LongestRest);
    Object().SetPosition(_seat);
}

void Stroller::Update()
{
    if (_isOnItsWay) {
        const Vector3 way = _seat - Object().Position();
        const float left = Magnitude(way), step = _speed * _clock->FrameTime();
        if (left > step) {
            Object().SetPosition(Object().Position() + way * (step / left));
            return _rig->SetMovement(way / left, _speed);
        }
        _isOnItsWay = false;
        LookAtNeighbour();
    }
    _rig->SetMovement(_facing, 0);
    if ((_restsFor -= _clock->FrameTime()) > 0)
        return;
    _restsFor = Random::Range(ShortestRest, LongestRest);
    SetOut();
    LookAtNeighbour();
}

std::vector<const Stroller*> Stroller::Others() const
{
    std::vector<const Stroller*> others;
    for (const auto& thing : _place->Object().Children())
        if (const auto* other = thing->Get<Stroller>(); other && other != this)
            others.push_back(other);
    return others;
}

std::vector<Vector3> Stroller::FreeSeats() const
{
    std::vector<Vector3> seats = _place->Seats(_isLarge);
    for (const Stroller* other : Others())
        std::erase(seats, other->_seat);
    return seats;
}

// Rather to a seat beside somebody. It stays while all are taken, or enough others are on their way.
void Stroller::SetOut()
{
    const std::vector<const Stroller*> others = Others();
    std::vector<Vector3> seats = FreeSeats();
    std::erase(seats, _seat);
    if (seats.empty() || std::ranges::count(others, true, &Stroller::_isOnItsWay) >= MostOnTheirWay)
        return;
    const auto isLonely = [&others](const Vector3& seat) {
        return std::ranges::none_of(others, [&seat](auto* other) { return Distance(other->_seat, seat) < Beside; });
    };
    if (!std::ranges::all_of(seats, isLonely))
        std::erase_if(seats, isLonely);
    _seat = seats[static_cast<std::size_t>(Random::Range(0, static_cast<int>(seats.size())))];
    _isOnItsWay = true;
}

// To the right or the left, so that the player sees its face.
void Stroller::LookAtNeighbour()
{
    const Vector3 right = Normalized(_place->At({1, 0}) - _place->At({}));
    _facing = right;
    float nearest = Beside;
    for (const Stroller* other : Others())
        if (const float distance = Distance(other->_seat, _seat); !other->_isOnItsWay && distance < nearest) {
            nearest = distance;
            _facing = Dot(other->_seat - _seat, right) < 0 ? -right : right;
        }
}
