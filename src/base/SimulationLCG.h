#pragma once
#include <cstdint>

// One sequence of numbers for the whole game, the same on every device that seeds it alike: devices derive a shared
// battle's configuration from it, and item and affix draws follow it. The running battle itself draws nothing.
class SimulationLCG
{
public:
    static void Seed(std::int32_t seed); // 0 takes a seed that nobody can foresee, at the next draw
    static void Reset();                 // back to the last seed
    struct Place {
        std::int32_t InitialSeed, Seed;
    };
    static Place Exchange(Place place); // goes on from there; gives where it was

    static std::int32_t NextInt();                                     // may be negative
    static std::int32_t Range(std::int32_t lower, std::int32_t upper); // below the upper bound
    static float Range(float lower, float upper);                      // both ends included

private:
    static std::int32_t _initialSeed;
    static std::int32_t _seed; // what was drawn last; the modulus stands for a 0
};
