#pragma once
#include "sim/state/State.h"
#include "sim/stats/StatMod.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <numeric>
#include <span>

namespace QvSim
{

// The changes that act on a stat. They stand without gaps: removing one moves the last into its place, and since every
// product is rounded, that order is part of the result.
template <class T>
class StatModList
{
public:
    static constexpr int Capacity = 16;

    StatModList() { Clear(); }

    int Count() const { return _count; }
    const StatMod<T>& operator[](int index) const { return _mods[index]; }
    std::span<const StatMod<T>> Used() const { return {begin(), end()}; }
    T ApplyTo(T value) const // first all products, then all sums
    {
        for (const StatMod<T>& mod : *this)
            if (mod.Modify == StatFunctionType::Multiply)
                value = value * mod.Value;
        for (const StatMod<T>& mod : *this)
            if (mod.Modify == StatFunctionType::Add)
                value = value + mod.Value;
        return value;
    }
    const StatMod<T>* begin() const { return _mods.data(); }
    const StatMod<T>* end() const { return _mods.data() + _count; }

    std::uint8_t TryAdd(const StatMod<T>& mod) // gives the id to remove it by; 0 when the list is full
    {
        if (_count == Capacity)
            return 0;
        _mods[_count] = mod;
        return _ids[_count++];
    }
    void Remove(std::uint8_t id) // an id that names nothing is ignored
    {
        const auto used = _ids.begin() + _count;
        const auto place = std::find(_ids.begin(), used, id);
        if (place == used)
            return;
        --_count;
        _mods[place - _ids.begin()] = _mods[_count];
        std::swap(*place, _ids[_count]);
    }
    void Clear()
    {
        _count = 0;
        std::iota(_ids.begin(), _ids.end(), std::uint8_t{1});
    }

private:
    int _count = 0; // first: most lists are empty, and then nothing else is looked at
    std::array<StatMod<T>, Capacity> _mods;
    std::array<std::uint8_t, Capacity> _ids; // of the change at each place; behind them the free ones, the next first

public:
    using State = StateOf<&StatModList::Used>;
};

} // namespace QvSim
