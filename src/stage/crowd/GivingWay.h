#pragma once
#include "engine/math/Vector2.h"

#include <span>
#include <vector>

// Keeps those apart who would be drawn over each other. Places are on the screen, in tiles: to the right, and up.
class GivingWay
{
public:
    struct Somebody {
        Vector2 Place; // where it really is
        Vector2 Aside; // from there to where it is seen; kept from one step to the next
        float Size = 1;
    };
    struct Obstacle {
        Vector2 Place;
        Vector2 Room; // that nobody comes into, on each side and up or down
    };
    static constexpr Vector2 Room{0.92f, 0.62f}; // between two of size 1

    // Moves all a little apart, and those back who have room again. Nobody is seen farther from its place than told.
    void Step(std::span<Somebody> crowd, std::span<const Obstacle> obstacles, float farthest);

private:
    void PartNeighbours(std::span<Somebody> crowd);

    std::vector<int> _fromLeft; // kept for the next step
};
