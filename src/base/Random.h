#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <utility>

// Draws that repeat with their seed, on every machine. Each use has a source of its own.
class SeededRandom
{
public:
    SeededRandom(); // a seed that nobody can foresee
    explicit SeededRandom(std::int32_t seed) : _state(static_cast<std::uint32_t>(seed)) {}

    std::int32_t NextInt(); // from 0 to below the greatest one
    double NextUnit();      // from 0 to below 1

private:
    std::uint64_t Next();

    std::uint64_t _state;
};

// For what is only shown, or rolled on this device alone.
class Random
{
public:
    static void Seed(std::int32_t seed); // for tests
    static SeededRandom Exchange(const SeededRandom& source) { return std::exchange(_source, source); }

    static int Range(int lower, int upper);       // below the upper bound
    static float Range(float lower, float upper); // both ends included, as in Unit
    static float Unit();

private:
    static SeededRandom _source;
};

// A new random GUID: 36 lower-case characters.
std::string NewId();

// Smooth noise from 0 to 1; 0.5 wherever both numbers are whole.
float PerlinNoise(float x, float y);

// One element, drawn with a chance in proportion to its weight. None of an empty collection.
template <class Collection, class Weight>
auto WeightedPick(const Collection& collection, Weight weight, std::optional<std::int32_t> seed = {})
{
    float sum = 0;
    for (const auto& element : collection)
        sum += weight(element);
    SeededRandom source = seed ? SeededRandom(*seed) : SeededRandom();
    const float target = sum * static_cast<float>(source.NextUnit());

    std::optional<typename Collection::value_type> picked;
    float total = 0;
    for (const auto& element : collection) {
        picked = element;
        total += weight(element);
        if (target <= total)
            break;
    }
    return picked;
}
