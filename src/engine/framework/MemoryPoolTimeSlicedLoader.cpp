/*
 * Creates the items of a pool one by one until it is large enough or the time is up, and publishes
 * the share reached.
 */
#include "engine/framework/MemoryPoolTimeSlicedLoader.h"

#include "base/Clock.h"

MemoryPoolTimeSlicedLoader::MemoryPoolTimeSlicedLoader(std::string name, std::optional<std::vector<std::string>> tags,
                                                       IMemoryPool& pool, int minSize, const Clock& clock)
    : _name(std::move(name)), _tags(std::move(tags)), _pool(pool), _minSize(minSize), _clock(clock)
{
    // Gives a first value before any slice has run.
    UpdateLoadingInformation();
}

bool MemoryPoolTimeSlicedLoader::NeedsToLoad() const
{
    return _pool.TotalCount() < _minSize;
}

Task<> MemoryPoolTimeSlicedLoader::LoadContentTimeSliced(double loadUntilRealtimeSeconds)
{
    // The time is checked before each item, so the last one may end late, and a moment already
    // past creates none.
    while (NeedsToLoad() && _clock.RealTime() < loadUntilRealtimeSeconds)
        _pool.ExpandBy(1);
    UpdateLoadingInformation();
    return {};
}

TimeSlicedLoaderOutput MemoryPoolTimeSlicedLoader::LoadingInformation() const
{
    return {Just(_name), _percentLoaded, _tags};
}

void MemoryPoolTimeSlicedLoader::UpdateLoadingInformation()
{
    // 5 items of 20 give 0.25. A minimum of 0 counts as loaded, without a division.
    const float loaded = _minSize <= 0 ? 1 : static_cast<float>(_pool.TotalCount()) / static_cast<float>(_minSize);
    _percentLoaded.Publish(std::clamp(loaded, 0.0f, 1.0f));
}
