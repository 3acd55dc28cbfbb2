#pragma once
#include "base/Random.h"
#include "base/SimulationLCG.h"
#include "data/items/WeightedRandomBag.h"

#include <cstdlib>

// A game that has one has the same luck in every run. DICE=5 tries another.
struct TestDice {
    TestDice()
    {
        const char* wanted = std::getenv("DICE");
        const int seed = wanted ? std::atoi(wanted) : 7;
        Random::Seed(seed);
        SimulationLCG::Seed(seed);
        BagRandom::Seed(seed);
    }
};
