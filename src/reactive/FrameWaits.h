#pragma once
#include "base/Clock.h"
#include "reactive/Task.h"

#include <functional>
#include <vector>

enum class DelayClock { Game, Unscaled, Real };

// Waits on the frame loop. The loop drives it; who waits says `co_await _frames.NextFrame(Token())`.
// Nothing ends in the frame in which it began. Cancelling the token ends the wait.
class FrameWaits
{
public:
    explicit FrameWaits(const Clock& clock) : _clock(clock) {}

    Task<> NextFrame(CancelToken token = {});
    Task<> NextFrameStart(CancelToken token = {}); // before anything is updated in the next frame
    Task<> Delay(double milliseconds, DelayClock clock = DelayClock::Game, CancelToken token = {});
    // A limit in real time: its token is cancelled then, or with the other one if that comes first.
    CancelSource CancelAfter(double milliseconds, const CancelToken& linkedTo = {});
    // Asks at once, then once a frame. Fails with what the condition throws.
    Task<> Until(std::function<bool()> condition, CancelToken token = {});

    // For the loop, once a frame each and in this order: when its clocks have moved on; before the Start hooks; after
    // the Update hooks.
    void BeginFrame() { ++_frame; }
    void ResumeFrameStart();
    // By the time at which they were due, then in the order in which they began.
    void ResumeOthers();
    // Until somebody goes on whose time is known: 0 when that is the next frame. Conditions don't count.
    double SecondsToNextDue() const;

private:
    struct Waiting {
        TaskSource<> Source;
        std::uint64_t Began; // in this frame
        DelayClock Clock = DelayClock::Game;
        double Due = 0;
        std::function<bool()> Condition = nullptr;
    };
    double Now(DelayClock clock) const;
    double Overdue(const Waiting& waiting) const { return Now(waiting.Clock) - waiting.Due; }
    Task<> Begin(std::vector<Waiting>& list, Waiting waiting, CancelToken token);
    void Resume(Waiting waiting);

    const Clock& _clock;
    std::uint64_t _frame = 0;
    std::vector<Waiting> _frameStarts;
    std::vector<Waiting> _others;
};
