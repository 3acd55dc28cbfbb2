#include "hosting/server/Queues.h"

#include <algorithm>
#include <unordered_map>

Queues::Queue::Queue(Queues& all, std::string address, std::function<void()> cut)
    : _all(all), _address(std::move(address)), _cut(std::move(cut))
{
    _all._queues.insert(this);
}

Queues::Queue::~Queue()
{
    _all._queues.erase(this);
    _all._bytes -= _bytes;
}

void Queues::Queue::Add(std::ptrdiff_t bytes)
{
    if (_isCut)
        return;
    _bytes += static_cast<std::size_t>(bytes);
    _all._bytes += static_cast<std::size_t>(bytes);
    if (_all._bytes > _all._most)
        _all.CutFullest();
}

void Queues::CutFullest()
{
    std::unordered_map<std::string, std::size_t> held;
    for (const Queue* queue : _queues)
        held[queue->_address] += queue->_bytes;
    Queue& fullest = **std::ranges::max_element(
        _queues, {}, [&](const Queue* queue) { return std::pair(held[queue->_address], queue->_bytes); });
    _bytes -= std::exchange(fullest._bytes, 0);
    fullest._isCut = true;
    fullest._cut();
}
