#pragma once
#include <cstdint>
#include <vector>

namespace QvSim::Nav
{

// Some cells of a map, by index.
class CellSet
{
public:
    explicit CellSet(int numCellsOfMap = 0) : _bits(static_cast<std::size_t>(numCellsOfMap + 63) / 64) {}

    bool Contains(int index) const
    {
        const auto bit = static_cast<unsigned>(index);
        return _bits[bit / 64] >> bit % 64 & 1;
    }
    void Add(int index)
    {
        const auto bit = static_cast<unsigned>(index);
        _bits[bit / 64] |= std::uint64_t{1} << bit % 64;
    }
    void Add(const CellSet& other) // of the same map
    {
        for (std::size_t i = 0; i < _bits.size(); ++i)
            _bits[i] |= other._bits[i];
    }
    void Clear() { _bits.assign(_bits.size(), 0); }

    std::uint64_t Hash() const
    {
        std::uint64_t hash = 0;
        for (const std::uint64_t bits : _bits)
            hash = Mix(hash + bits);
        return hash;
    }
    static constexpr std::uint64_t Mix(std::uint64_t number)
    {
        number = (number ^ number >> 30) * 0xBF58476D1CE4E5B9;
        number = (number ^ number >> 27) * 0x94D049BB133111EB;
        return number ^ number >> 31;
    }

private:
    std::vector<std::uint64_t> _bits;
};

} // namespace QvSim::Nav
