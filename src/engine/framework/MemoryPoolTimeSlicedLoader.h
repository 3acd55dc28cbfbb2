/*
 * Spreads the filling of a pool over several calls, each of which ends by a given time, and
 * reports the progress to whoever subscribes.
 */
#pragma once
#include "engine/framework/ITimeSlicedLoader.h"
#include "reactive/Subject.h"

class Clock;
class IMemoryPool;

// Fills a pool until it has a number of items.
class MemoryPoolTimeSlicedLoader final : public ITimeSlicedLoader
{
public:
    MemoryPoolTimeSlicedLoader(std::string name, std::optional<std::vector<std::string>> tags, IMemoryPool& pool,
                               int minSize, const Clock& clock);

    Task<> LoadContentTimeSliced(double loadUntilRealtimeSeconds) override;
    bool NeedsToLoad() const override;
    TimeSlicedLoaderOutput LoadingInformation() const override;

private:
    void UpdateLoadingInformation();

    std::string _name;
    std::optional<std::vector<std::string>> _tags;
    // Neither the pool nor the clock is owned, so both must outlive the loader.
    IMemoryPool& _pool;
    int _minSize;
    const Clock& _clock;
    // Replays what was published, so that late subscribers learn the progress too.
    ReplaySubject<std::optional<float>> _percentLoaded;
};
