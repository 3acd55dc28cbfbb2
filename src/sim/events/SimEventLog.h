#pragma once
#include "sim/events/SimEvent.h"

#include <cstddef>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>
#include <vector>

namespace QvSim
{

// What happened since the host last cleared it, in order. The log may grow while it is walked by index: events stay
// where they are. Its memory is kept from frame to frame.
class SimEventLog
{
public:
    SimEventLog()
    {
        _events.reserve(4096); // more than a frame of the fiercest battle brings
        for (int i = 0; i < 4; ++i)
            _blocks.push_back(std::make_unique<std::byte[]>(BlockSize));
    }

    template <class Event>
    void Add(const Event& event)
    {
        static_assert(IsListed<Event>(SimEvents()) && std::is_trivially_destructible_v<Event>);
        _events.push_back(new (Reserve(sizeof(Event))) Event(event));
    }

    bool HasEvents() const { return !_events.empty(); }
    std::size_t Count() const { return _events.size(); }
    const SimEvent& operator[](std::size_t index) const { return *_events[index]; }
    const std::vector<const SimEvent*>& AllEvents() const { return _events; }
    int TimesCleared = 0; // by which the host knows whether a reader has done it
    void ClearEvents()
    {
        ++TimesCleared;
        _events.clear();
        _block = 0;
        _used = 0;
    }

private:
    static constexpr std::size_t BlockSize = 64 * 1024;

    template <class Event, class... Kinds>
    static constexpr bool IsListed(SimEventList<Kinds...>)
    {
        return (std::is_same_v<Event, Kinds> || ...);
    }

    void* Reserve(std::size_t size)
    {
        constexpr std::size_t Alignment = alignof(std::max_align_t);
        size = (size + Alignment - 1) / Alignment * Alignment;
        if (_used + size > BlockSize) {
            ++_block;
            _used = 0;
        }
        if (_block == _blocks.size())
            _blocks.push_back(std::make_unique<std::byte[]>(BlockSize));
        return _blocks[_block].get() + std::exchange(_used, _used + size);
    }

    std::vector<const SimEvent*> _events;
    std::vector<std::unique_ptr<std::byte[]>> _blocks;
    std::size_t _block = 0;
    std::size_t _used = 0;
};

} // namespace QvSim
