#pragma once
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

// A sound in memory, as it was recorded.
struct AudioClip {
    int Rate = 48000; // samples a second
    int Channels = 1; // 1 or 2; the samples of both take turns
    std::vector<std::int16_t> Samples;

    int FrameCount() const { return int(Samples.size()) / Channels; }
    float Seconds() const { return float(FrameCount()) / float(Rate); }

    static AudioClip FromWav(std::string_view file); // throws when it is none
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;
