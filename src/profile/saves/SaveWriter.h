#pragma once
#include <condition_variable>
#include <cstdint>
#include <mutex>
#include <string>
#include <thread>

// Writes a file on a thread of its own, over and over. What is given while it writes waits; of several that wait only
// the newest is written, so the last one given is the last one on the disk.
class SaveWriter
{
public:
    using Ticket = std::uint64_t;

    explicit SaveWriter(std::string path);
    ~SaveWriter(); // writes what still waits

    Ticket Write(std::string content);
    bool IsDone(Ticket ticket) const;
    bool Wait(Ticket ticket); // until it, or a newer one, is on the disk; false when that failed

private:
    void Run();

    const std::string _path;
    mutable std::mutex _mutex;
    std::condition_variable _changed;
    std::string _content;
    Ticket _given = 0;
    Ticket _done = 0;
    bool _succeeded = true; // the last time
    bool _isEnding = false;
    std::thread _thread;
};
