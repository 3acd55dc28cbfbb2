#pragma once
#include "reactive/Event.h"
#include "reactive/Task.h"

#include <algorithm>
#include <vector>

// The moment before the game ends. Who has something left to save or to send starts it when told, and hands in the
// task: the game waits until all of them have ended, for half a second at most.
class LastCalls
{
public:
    Event<> OnQuit;
    void WaitFor(Task<> call) { _calls.push_back(std::move(call)); }

    bool AreDone() const { return std::ranges::all_of(_calls, &Task<>::HasEnded); } // for the loop

private:
    std::vector<Task<>> _calls;
};
