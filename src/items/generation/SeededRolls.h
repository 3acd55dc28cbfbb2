#pragma once
#include "base/SimulationLCG.h"
#include "data/items/WeightedRandomBag.h"

// While it lives, items are rolled in the same way for the same seed. Then chance goes on from where it was.
class SeededRolls
{
public:
    explicit SeededRolls(std::int32_t seed)
        : _random(Random::Exchange(SeededRandom(seed))),
          _bags(BagRandom::Exchange(SeededRandom(seed))),
          _sequence(SimulationLCG::Exchange({seed, seed}))
    {
    }
    ~SeededRolls()
    {
        Random::Exchange(_random);
        BagRandom::Exchange(_bags);
        SimulationLCG::Exchange(_sequence);
    }
    SeededRolls(const SeededRolls&) = delete;

private:
    SeededRandom _random, _bags;
    SimulationLCG::Place _sequence;
};
