#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A sound in memory. Packed ones stay packed and are read while they play, so that minutes of music load at once.
struct AudioClip {
    int Rate = 48000;                  // samples a second
    int Channels = 1;                  // or left and right; or left, what can join in, and right
    std::vector<std::int16_t> Samples; // those of all channels take turns; none when it is packed
    std::string Packed = {};           // a file of Ogg Opus
    int PackedFrames = 0;
    std::array<int, 3> Seam = {}; // of packed ones: the step from the last frame to the first, which readers smooth

    int FrameCount() const { return Packed.empty() ? int(Samples.size()) / Channels : PackedFrames; }
    float Seconds() const { return float(FrameCount()) / float(Rate); }

    static AudioClip FromFile(std::string file); // WAV or Ogg Opus; throws when it is neither
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;
