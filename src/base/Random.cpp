#include "base/Random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>
#include <unistd.h>

namespace
{
std::array<std::uint64_t, 2> UnforeseenBits()
{
    std::array<std::uint64_t, 2> bits{};
    if (getentropy(bits.data(), sizeof bits) != 0)
        throw std::runtime_error("This system has no random numbers.");
    return bits;
}
} // namespace

SeededRandom::SeededRandom() : _state(UnforeseenBits()[0]) {}

// SplitMix64: one multiplication more than the simplest generators, and no weak bits.
std::uint64_t SeededRandom::Next()
{
    std::uint64_t mixed = _state += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EB;
    return mixed ^ (mixed >> 31);
}

std::int32_t SeededRandom::NextInt()
{
    return static_cast<std::int32_t>(Next() % INT32_MAX);
}
double SeededRandom::NextUnit()
{
    return static_cast<double>(Next() >> 11) * 0x1p-53;
}

SeededRandom Random::_source;

void Random::Seed(std::int32_t seed)
{
    _source = SeededRandom(seed);
}

int Random::Range(int lower, int upper)
{
    if (upper <= lower)
        return lower;
    const double width = static_cast<double>(upper) - lower;
    return static_cast<int>(lower + std::floor(width * _source.NextUnit()));
}

float Random::Range(float lower, float upper)
{
    return lower + (upper - lower) * Unit();
}

float Random::Unit()
{
    return static_cast<float>(_source.NextInt()) / static_cast<float>(INT32_MAX - 1);
}

std::string NewId()
{
    std::string id = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    auto [bits, others] = UnforeseenBits();
    for (char& character : id) {
        if (character == 'y')
            bits = others; // the second half
        if (character != 'x' && character != 'y')
            continue;
        const std::uint64_t digit = character == 'y' ? 8 + (bits & 3) : bits & 15;
        character = "0123456789abcdef"[digit];
        bits >>= 4;
    }
    return id;
}

namespace
{
// The slope that a grid point has, seen from (x, y) beside it.
float Slope(int gridX, int gridY, float x, float y)
{
    std::uint32_t hash =
        static_cast<std::uint32_t>(gridX) * 0x9E3779B1u ^ static_cast<std::uint32_t>(gridY) * 0x85EBCA77u;
    hash = (hash ^ (hash >> 15)) * 0x2C1B3C6Du;
    hash ^= hash >> 13;
    constexpr float Diagonal = 0.70710678f;
    constexpr float Directions[8][2] = {{1, 0},
                                        {-1, 0},
                                        {0, 1},
                                        {0, -1},
                                        {Diagonal, Diagonal},
                                        {-Diagonal, Diagonal},
                                        {Diagonal, -Diagonal},
                                        {-Diagonal, -Diagonal}};
    const float* direction = Directions[hash & 7];
    return direction[0] * x + direction[1] * y;
}

float Smooth(float t)
{
    return t * t * t * (t * (t * 6 - 15) + 10);
}
} // namespace

float PerlinNoise(float x, float y)
{
    const float floorX = std::floor(x);
    const float floorY = std::floor(y);
    const int gridX = static_cast<int>(floorX);
    const int gridY = static_cast<int>(floorY);
    x -= floorX;
    y -= floorY;
    const float above = std::lerp(Slope(gridX, gridY, x, y), Slope(gridX + 1, gridY, x - 1, y), Smooth(x));
    const float below =
        std::lerp(Slope(gridX, gridY + 1, x, y - 1), Slope(gridX + 1, gridY + 1, x - 1, y - 1), Smooth(x));
    constexpr float Greatest = 0.70710678f;
    return std::clamp(0.5f + 0.5f * std::lerp(above, below, Smooth(y)) / Greatest, 0.0f, 1.0f);
}
