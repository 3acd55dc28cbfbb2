#include "sim/pathing/OpenList.h"

#include <algorithm>

namespace QvSim::Nav
{

void OpenList::Clear()
{
    _entries.clear();
    _lists.fill({});
    _lowest = INT32_MAX;
    _numOpen = 0;
}

bool OpenList::IsBefore(const Entry& one, const Entry& other)
{
    return one.Value != other.Value ? one.Value < other.Value : one.Order < other.Order;
}

void OpenList::Add(Fixed value, std::uint32_t order, int cell)
{
    const int added = static_cast<int>(_entries.size());
    Entry& entry = _entries.emplace_back(value, order, cell, None);
    _lowest = std::min(_lowest, Eighths(value));
    ++_numOpen;

    List& list = ListOf(Eighths(value));
    if (list.First == None) {
        list = {added, added};
    } else if (IsBefore(_entries[list.Last], entry)) {
        _entries[list.Last].Next = added;
        list.Last = added;
    } else {
        int* next = &list.First;
        while (IsBefore(_entries[*next], entry))
            next = &_entries[*next].Next;
        entry.Next = *next;
        *next = added;
    }
}

OpenList::Entry OpenList::TakeBest()
{
    const auto isLowest = [this](int entry) { return entry != None && Eighths(_entries[entry].Value) == _lowest; };
    while (!isLowest(ListOf(_lowest).First))
        ++_lowest;
    const Entry& best = _entries[ListOf(_lowest).First];
    ListOf(_lowest).First = best.Next;
    --_numOpen;
    return best;
}

} // namespace QvSim::Nav
