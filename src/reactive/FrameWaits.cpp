#include "reactive/FrameWaits.h"

Task<> FrameWaits::NextFrame(CancelToken token)
{
    return Delay(0, DelayClock::Unscaled, std::move(token));
}

Task<> FrameWaits::NextFrameStart(CancelToken token)
{
    return Begin(_frameStarts, {.Source = {}, .Began = _frame}, std::move(token));
}

Task<> FrameWaits::Delay(double milliseconds, DelayClock clock, CancelToken token)
{
    const double due = Now(clock) + milliseconds / 1000;
    return Begin(_others, {.Source = {}, .Began = _frame, .Clock = clock, .Due = due}, std::move(token));
}

CancelSource FrameWaits::CancelAfter(double milliseconds, const CancelToken& linkedTo)
{
    const auto limit = std::make_shared<const CancelSource>();
    Delay(milliseconds, DelayClock::Real, linkedTo).OnEnd([limit] { limit->Cancel(); });
    return CancelSource({limit->Token()});
}

Task<> FrameWaits::Until(std::function<bool()> condition, CancelToken token)
{
    if (!token.IsCancelled() && condition())
        return {};
    return Begin(_others, {.Source = {}, .Began = _frame, .Condition = std::move(condition)}, std::move(token));
}

Task<> FrameWaits::Begin(std::vector<Waiting>& list, Waiting waiting, CancelToken token)
{
    const Task<> task = waiting.Source.Task();
    token.OnCancel([source = waiting.Source] { source.TryCancel(); }).AddTo(task);
    if (!task.HasEnded())
        list.push_back(std::move(waiting));
    return task;
}

void FrameWaits::ResumeFrameStart()
{
    std::vector<Waiting> all = std::exchange(_frameStarts, {});
    for (Waiting& waiting : all) {
        if (waiting.Began < _frame)
            waiting.Source.TryComplete();
        else
            _frameStarts.push_back(std::move(waiting));
    }
}

void FrameWaits::ResumeOthers()
{
    struct Over {
        double Overdue;
        std::size_t Order;
        Waiting Wait;
    };
    std::vector<Over> over;
    std::erase_if(_others, [&](Waiting& waiting) {
        if (waiting.Source.Task().HasEnded())
            return true;
        if (waiting.Began == _frame)
            return false;
        const double overdue = waiting.Condition ? 0 : Overdue(waiting);
        if (overdue < 0)
            return false;
        over.push_back({overdue, over.size(), std::move(waiting)});
        return true;
    });
    std::sort(over.begin(), over.end(), [](const Over& a, const Over& b) {
        return a.Overdue != b.Overdue ? a.Overdue > b.Overdue : a.Order < b.Order;
    });
    for (Over& one : over)
        Resume(std::move(one.Wait));
}

double FrameWaits::SecondsToNextDue() const
{
    double least = _frameStarts.empty() ? std::numeric_limits<double>::infinity() : 0;
    for (const Waiting& waiting : _others) {
        const float speed = waiting.Clock == DelayClock::Game ? _clock.TimeScale : 1;
        if (!waiting.Condition && speed > 0 && !waiting.Source.Task().HasEnded())
            least = std::min(least, -Overdue(waiting) / speed);
    }
    return std::max(least, 0.0);
}

void FrameWaits::Resume(Waiting waiting)
{
    // What resumed before may have cancelled this wait: its condition must not be asked any more.
    if (waiting.Source.Task().HasEnded())
        return;
    try {
        if (!waiting.Condition || waiting.Condition())
            waiting.Source.TryComplete();
        else
            _others.push_back(std::move(waiting));
    } catch (...) {
        waiting.Source.TryFail(std::current_exception());
    }
}

double FrameWaits::Now(DelayClock clock) const
{
    switch (clock) {
    case DelayClock::Game:
        return _clock.Time();
    case DelayClock::Unscaled:
        return _clock.UnscaledTime();
    case DelayClock::Real:
        break;
    }
    return _clock.RealTime();
}
