#include "engine/sound/AudioReader.h"

#include <opusfile.h>

#include <algorithm>

namespace
{
constexpr int BlockFrames = 960; // as Opus packs them
constexpr int SeamFrames = 240;
} // namespace

AudioReader::AudioReader(const AudioClip& clip) : _clip(clip) {}

AudioReader::~AudioReader()
{
    op_free(_packed);
}

// Not before it is heard: that takes a while, and the sound's own thread has the time.
void AudioReader::Open()
{
    _block.resize(std::size_t((BlockFrames + 1) * _clip.Channels));
    if (!_clip.Packed.empty())
        _packed =
            op_open_memory(reinterpret_cast<const unsigned char*>(_clip.Packed.data()), _clip.Packed.size(), nullptr);
}

void AudioReader::ReadBlock(int frame)
{
    if (_block.empty())
        Open();
    const int channels = _clip.Channels, all = _clip.FrameCount();
    const bool goesOn = _count > 0 && frame == _start + _count;
    if (goesOn) // the frame behind the last block is there already
        std::copy_n(_block.begin() + _count * channels, channels, _block.begin());
    _start = frame;
    _count = std::min(BlockFrames, all - frame);
    const int first = goesOn ? 1 : 0, within = std::min(_count + 1, all - frame);
    Unpack(frame + first, within - first, _block.data() + first * channels);
    if (within <= _count)
        Unpack(0, 1, _block.data() + _count * channels);
}

void AudioReader::Unpack(int first, int count, std::int16_t* samples)
{
    const int channels = _clip.Channels;
    if (_clip.Packed.empty()) {
        std::copy_n(_clip.Samples.begin() + first * channels, count * channels, samples);
        return;
    }
    if (_packed && first != _nextPacked)
        op_pcm_seek(_packed, first);
    int read = 0;
    while (_packed && read < count) {
        const int got = op_read(_packed, samples + read * channels, (count - read) * channels, nullptr);
        if (got <= 0)
            break;
        read += got;
    }
    std::fill(samples + read * channels, samples + count * channels, std::int16_t(0)); // where it is damaged
    _nextPacked = first + count;
    SmoothSeam(first, count, samples);
}

// What was packed differs a little from the sound that it was, and most at its ends: a loop would click. So the end is
// bent to where the sound begins.
void AudioReader::SmoothSeam(int first, int count, std::int16_t* samples) const
{
    const int bent = _clip.FrameCount() - SeamFrames;
    for (int frame = std::max(first, bent); frame < first + count; ++frame)
        for (int channel = 0; channel < _clip.Channels; ++channel) {
            std::int16_t& sample = samples[(frame - first) * _clip.Channels + channel];
            const int wanted = sample + _clip.Seam[std::size_t(channel)] * (frame - bent + 1) / SeamFrames;
            sample = std::int16_t(std::clamp(wanted, -32768, 32767));
        }
}
