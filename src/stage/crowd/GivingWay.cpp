#include "stage/crowd/GivingWay.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace
{
constexpr int Rounds = 4;            // each parts all once; what is left of a heap is parted in the next steps
constexpr float Homesickness = 0.1f; // the share of its way back that everybody tries in each step
constexpr float GoldenAngle = 2.4f;  // those who stand in one point part to all sides
constexpr float FirstStep = 0.1f;
constexpr float Gentleness = 0.5f; // where many push at once, full steps would throw them about

// How far the second one has to go so that the room around the first is free.
Vector2 WayOut(Vector2 between, Vector2 room, int number)
{
    const Vector2 share = between / room;
    const float squared = Dot(share, share);
    if (squared >= 1)
        return {};
    if (squared < 0.0001f)
        return Vector2{std::cos(GoldenAngle * float(number)), std::sin(GoldenAngle * float(number))} * room * FirstStep;
    return between * (1 / std::sqrt(squared) - 1);
}
} // namespace

void GivingWay::Step(std::span<Somebody> crowd, std::span<const Obstacle> obstacles, float farthest)
{
    for (Somebody& one : crowd)
        one.Aside *= 1 - Homesickness;
    if (_fromLeft.size() != crowd.size()) {
        _fromLeft.resize(crowd.size());
        std::iota(_fromLeft.begin(), _fromLeft.end(), 0);
    }
    for (int round = 0; round < Rounds; ++round) {
        PartNeighbours(crowd);
        for (std::size_t i = 0; i < crowd.size(); ++i) {
            Somebody& one = crowd[i];
            for (const Obstacle& obstacle : obstacles)
                one.Aside += WayOut(one.Place + one.Aside - obstacle.Place, obstacle.Room, int(i));
            if (const float distance = Magnitude(one.Aside); distance > farthest)
                one.Aside *= farthest / distance;
        }
    }
}

void GivingWay::PartNeighbours(std::span<Somebody> crowd)
{
    const auto left = [&crowd](int i) { return crowd[i].Place.X + crowd[i].Aside.X; };
    std::ranges::sort(_fromLeft, {}, left);
    float largest = 0;
    for (const Somebody& one : crowd)
        largest = std::max(largest, one.Size);
    for (std::size_t i = 0; i < _fromLeft.size(); ++i) {
        Somebody& one = crowd[_fromLeft[i]];
        for (std::size_t j = i + 1; j < _fromLeft.size(); ++j) {
            Somebody& other = crowd[_fromLeft[j]];
            const Vector2 between = other.Place + other.Aside - one.Place - one.Aside;
            if (between.X >= Room.X * (one.Size + largest) / 2)
                break;
            const float sizes = one.Size + other.Size;
            const Vector2 way = WayOut(between, Room * (sizes / 2), _fromLeft[j]) * Gentleness;
            one.Aside -= way * (other.Size / sizes); // the smaller one goes farther
            other.Aside += way * (one.Size / sizes);
        }
    }
}
