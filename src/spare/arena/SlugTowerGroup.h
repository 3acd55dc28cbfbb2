#pragma once
#include <ranges>
#include <vector>

class ArenaUnitTower;

// Slug towers that get an order together.
struct SlugTowerGroup {
    template <std::ranges::range Views>
    explicit SlugTowerGroup(const Views& towers) : Towers(std::ranges::begin(towers), std::ranges::end(towers))
    {
    }

    std::vector<ArenaUnitTower*> Towers;
};
