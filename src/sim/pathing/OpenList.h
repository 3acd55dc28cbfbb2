#pragma once
#include "base/Fixed.h"

#include <array>
#include <cstdint>
#include <vector>

namespace QvSim::Nav
{

// The cells that a search looks at next: the one with the lowest value first, of equals the one that was reached first.
//
// Open cells have few different values, nearly always whole eighths. So there is a list for each eighth, in which a new
// cell mostly goes to the end, and the best one is the first of the lowest list: nothing has to be sorted.
class OpenList
{
public:
    struct Entry {
        Fixed Value;
        std::uint32_t Order; // in which cells were reached
        int Cell;
        int Next; // in the same list
    };

    void Reserve(std::size_t entries) { _entries.reserve(entries); }
    void Clear();
    void Add(Fixed value, std::uint32_t order, int cell); // once more when its value has fallen
    Entry TakeBest();

    bool IsEmpty() const { return _numOpen == 0; }
    const std::vector<Entry>& AllEntries() const { return _entries; } // since it was cleared, those taken too

private:
    static constexpr int None = -1;
    struct List {
        int First = None;
        int Last = None;
    };
    static int Eighths(Fixed value) { return value.Raw() >> 13; }
    static bool IsBefore(const Entry& one, const Entry& other);
    List& ListOf(int eighths) { return _lists[static_cast<std::uint32_t>(eighths) % _lists.size()]; }

    std::vector<Entry> _entries;
    std::array<List, 1024> _lists; // values that lie far apart share one
    int _lowest = 0;               // no open entry has fewer eighths
    int _numOpen = 0;
};

} // namespace QvSim::Nav
