/*
 * Works through the loaders in the given order, each until it needs no more, and waits for the
 * next frame after every slice. The time that passes for a loader, those waits included, is logged
 * and added up under its tags, and the sums are logged at the end.
 */
#include "engine/framework/TimeSlicedLoadRunner.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "base/Text.h"
#include "reactive/FrameWaits.h"

namespace
{
// Seconds by category, in the order in which the categories were first met.
class Totals
{
public:
    // Searches a plain list, since a sorted or hashed map would lose the order of adding.
    void Add(const std::string& tag, float seconds)
    {
        const auto found = std::find_if(_all.begin(), _all.end(), [&](const auto& one) { return one.first == tag; });
        if (found == _all.end())
            _all.emplace_back(tag, seconds);
        else
            found->second += seconds;
    }
    void LogAll() const
    {
        if (_all.empty())
            return;
        std::string lines = "Loading times by category: ";
        for (const auto& [tag, seconds] : _all)
            lines += Format("\n{0}: {1} seconds", tag.empty() ? "(Untagged)" : tag, seconds);
        Log::Information(lines);
    }

private:
    std::vector<std::pair<std::string, float>> _all;
};
} // namespace

TimeSlicedLoadRunner::TimeSlicedLoadRunner(float sliceSeconds, std::vector<ITimeSlicedLoader*> loaders,
                                           const Clock& clock, FrameWaits& frames)
    : _sliceSeconds(sliceSeconds), _loaders(std::move(loaders)), _clock(clock), _frames(frames)
{
}

Task<> TimeSlicedLoadRunner::Run(CancelToken token)
{
    Totals totals;
    for (ITimeSlicedLoader* loader : _loaders) {
        const TimeSlicedLoaderOutput information = loader->LoadingInformation();
        DisposableGroup subscription;
        std::string name = "Unknown Process";
        // A name may be told late or change while loading, so each log line uses the one told
        // last.
        information.ContentName.Subscribe([&name](const std::string& told) { name = told; }).AddTo(subscription);

        const auto start = static_cast<float>(_clock.RealTime());
        Log::Information(Format("{0}: Began loading timesliced content '{1}'...", start, name));
        while (loader->NeedsToLoad()) {
            // The loader gets a point in time, not a length: with slices of 0.01 s at clock time
            // 5, it is told 5.01.
            co_await loader->LoadContentTimeSliced(_clock.RealTime() + _sliceSeconds);
            co_await _frames.NextFrameStart(token);
        }
        const auto end = static_cast<float>(_clock.RealTime());
        Log::Information(
            Format("{0}: Finished loading timesliced content '{1}' in {2} seconds", end, name, end - start));

        // A loader with several tags adds its full time to each, so the sums can exceed the time
        // that passed. One without a tag list counts as untagged.
        for (const std::string& tag : information.ContentTags.value_or(std::vector<std::string>{""}))
            totals.Add(tag, end - start);
    }
    totals.LogAll();
}
