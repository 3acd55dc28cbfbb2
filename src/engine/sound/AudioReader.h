#pragma once
#include "engine/sound/AudioClip.h"

struct OggOpusFile;

// Reads a clip for one who plays it. Packed clips are unpacked bit by bit: going on from where it was costs least.
class AudioReader
{
public:
    explicit AudioReader(const AudioClip& clip); // which must last
    ~AudioReader();
    AudioReader(const AudioReader&) = delete;

    // The samples of a frame, and behind them those of the next one; the first frame follows the last.
    const std::int16_t* At(int frame)
    {
        if (frame < _start || frame >= _start + _count)
            ReadBlock(frame);
        return _block.data() + (frame - _start) * _clip.Channels;
    }

private:
    void Open();
    void ReadBlock(int frame);
    void Unpack(int first, int count, std::int16_t* samples);
    void SmoothSeam(int first, int count, std::int16_t* samples) const;

    const AudioClip& _clip;
    OggOpusFile* _packed = nullptr;
    int _nextPacked = 0;              // the frame that is unpacked next
    std::vector<std::int16_t> _block; // and one frame more
    int _start = 0;
    int _count = 0;
};
