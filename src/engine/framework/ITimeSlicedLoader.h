#pragma once
#include "reactive/Observable.h"

struct TimeSlicedLoaderOutput {
    Observable<std::string> ContentName;
    Observable<std::optional<float>> PercentLoaded;      // from 0 to 1
    std::optional<std::vector<std::string>> ContentTags; // the time is added up for each
};

// Prepares something costly in slices.
class ITimeSlicedLoader
{
public:
    virtual ~ITimeSlicedLoader() = default;
    // One slice, which begins nothing new after this moment of the clock's real time.
    virtual Task<> LoadContentTimeSliced(double loadUntilRealtimeSeconds) = 0;
    virtual bool NeedsToLoad() const = 0;
    virtual TimeSlicedLoaderOutput LoadingInformation() const = 0;
};
