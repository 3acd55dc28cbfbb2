#pragma once
#include <functional>
#include <string>
#include <unordered_set>

// All that waits in memory until somebody reads it. Beyond the limit, the address that holds most loses its fullest
// queue.
class Queues final
{
public:
    explicit Queues(std::size_t mostBytes) : _most(mostBytes) {}

    class Queue final // of one connection
    {
    public:
        Queue(Queues& all, std::string address, std::function<void()> cut);
        ~Queue();
        Queue(const Queue&) = delete;
        void Add(std::ptrdiff_t bytes); // fewer than none when somebody has read them

    private:
        friend Queues;
        Queues& _all;
        const std::string _address;
        const std::function<void()> _cut;
        std::size_t _bytes = 0;
        bool _isCut = false;
    };

private:
    void CutFullest();

    const std::size_t _most;
    std::size_t _bytes = 0;
    std::unordered_set<Queue*> _queues;
};
