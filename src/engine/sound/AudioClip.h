#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// A sound in memory. Packed ones stay packed and are read while they play, so that minutes of music load at once.
struct AudioClip {
    int Rate = 48000;                  // samples a second
    int Channels = 1;                  // a second one holds what can be heard along with the first: see AudioVoice
    std::vector<std::int16_t> Samples; // those of both channels take turns; none when it is packed
    std::string Packed = {};           // IMA ADPCM, in blocks that can each be read alone
    int BlockSize = 0;                 // in bytes

    int FrameCount() const;
    float Seconds() const { return float(FrameCount()) / float(Rate); }

    // One block of frames and the first frame of the next; the first block follows the last.
    int FramesInBlock() const;
    void ReadBlock(int block, std::vector<std::int16_t>& samples) const;

    static AudioClip FromWav(std::string file); // throws when it is none
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;
