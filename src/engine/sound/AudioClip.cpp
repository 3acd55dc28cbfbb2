#include "engine/sound/AudioClip.h"

#include <SDL_audio.h>
#include <SDL_error.h>

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string_view>

namespace
{
constexpr int PlainBlock = 1024; // frames
constexpr int ImaAdpcm = 0x11;
constexpr int StepSizes[] = {7,     8,     9,     10,    11,    12,    13,    14,    16,    17,    19,   21,    23,
                             25,    28,    31,    34,    37,    41,    45,    50,    55,    60,    66,   73,    80,
                             88,    97,    107,   118,   130,   143,   157,   173,   190,   209,   230,  253,   279,
                             307,   337,   371,   408,   449,   494,   544,   598,   658,   724,   796,  876,   963,
                             1060,  1166,  1282,  1411,  1552,  1707,  1878,  2066,  2272,  2499,  2749, 3024,  3327,
                             3660,  4026,  4428,  4871,  5358,  5894,  6484,  7132,  7845,  8630,  9493, 10442, 11487,
                             12635, 13899, 15289, 16818, 18500, 20350, 22385, 24623, 27086, 29794, 32767};

int Number(std::string_view bytes, std::size_t at, int size)
{
    unsigned value = 0;
    for (int i = 0; i < size; ++i)
        value |= unsigned(std::uint8_t(bytes.at(at + std::size_t(i)))) << (8 * i);
    return int(value);
}

// One channel of a block: each sample is a step from the one before, and the steps grow and shrink with the sound.
class PackedChannel
{
public:
    explicit PackedChannel(const char* head)
        : _level(std::int16_t(Number({head, 4}, 0, 2))), _index(std::clamp(Number({head, 4}, 2, 1), 0, 88))
    {
    }
    std::int16_t Level() const { return std::int16_t(_level); }
    std::int16_t Next(int code)
    {
        const int size = StepSizes[_index];
        const int step = (size >> 3) + (code & 4 ? size : 0) + (code & 2 ? size >> 1 : 0) + (code & 1 ? size >> 2 : 0);
        _level = std::clamp(_level + (code & 8 ? -step : step), -32768, 32767);
        _index = std::clamp(_index + ((code & 7) < 4 ? -1 : 2 * ((code & 7) - 3)), 0, 88);
        return Level();
    }

private:
    int _level;
    int _index;
};

// None when it is not packed; then the file stays as it was.
std::optional<AudioClip> TakePacked(std::string& file)
{
    AudioClip clip;
    for (std::size_t at = 12; at + 8 <= file.size();) {
        const std::string_view name = std::string_view(file).substr(at, 4);
        const std::size_t size = std::uint32_t(Number(file, at + 4, 4));
        at += 8;
        if (name == "fmt " && file.size() - at >= 16) {
            clip.Channels = Number(file, at + 2, 2);
            clip.Rate = Number(file, at + 4, 4);
            clip.BlockSize = Number(file, at + 12, 2);
            const int channels = 4 * clip.Channels;
            if (Number(file, at, 2) != ImaAdpcm || clip.Rate <= 0 || (channels != 4 && channels != 8) ||
                clip.BlockSize <= channels || clip.BlockSize % channels != 0)
                return std::nullopt;
        } else if (name == "data" && clip.BlockSize > 0) {
            const std::size_t all = std::min(size, file.size() - at);
            file.resize(at + all - all % std::size_t(clip.BlockSize));
            file.erase(0, at);
            clip.Packed = std::move(file);
            return clip.Packed.empty() ? std::nullopt : std::optional(std::move(clip));
        }
        at += size + size % 2;
    }
    return std::nullopt;
}
} // namespace

int AudioClip::FramesInBlock() const
{
    return Packed.empty() ? PlainBlock : (BlockSize / Channels - 4) * 2 + 1;
}

int AudioClip::FrameCount() const
{
    return Packed.empty() ? int(Samples.size()) / Channels : int(Packed.size()) / BlockSize * FramesInBlock();
}

void AudioClip::ReadBlock(int block, std::vector<std::int16_t>& samples) const
{
    const int frames = FramesInBlock(), first = block * frames;
    samples.resize(std::size_t((frames + 1) * Channels));
    if (Packed.empty()) {
        const int count = std::min(frames + 1, FrameCount() - first) * Channels;
        std::copy_n(Samples.begin() + first * Channels, count, samples.begin());
        if (count < int(samples.size()))
            std::copy_n(Samples.begin(), Channels, samples.begin() + count);
        return;
    }
    const char* packed = Packed.data() + block * BlockSize;
    const char* following = first + frames < FrameCount() ? packed + BlockSize : Packed.data();
    for (int channel = 0; channel < Channels; ++channel) {
        PackedChannel sound(packed + 4 * channel);
        std::int16_t* out = samples.data() + channel;
        *out = sound.Level();
        // After their heads, the channels take turns with four bytes of two samples each.
        for (int at = 4 * (Channels + channel); at < BlockSize; at += 4 * Channels)
            for (int i = 0; i < 8; ++i)
                *(out += Channels) = sound.Next(packed[at + i / 2] >> (4 * (i % 2)) & 15);
        *(out + Channels) = PackedChannel(following + 4 * channel).Level();
    }
}

AudioClip AudioClip::FromWav(std::string file)
{
    if (std::optional<AudioClip> packed = TakePacked(file))
        return std::move(*packed);
    SDL_AudioSpec spec;
    Uint8* data = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &data, &size))
        throw std::runtime_error(std::string("not a sound: ") + SDL_GetError());

    AudioClip clip;
    clip.Rate = spec.freq;
    clip.Channels = spec.channels == 1 ? 1 : 2;
    SDL_AudioStream* samples =
        SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, Uint8(clip.Channels), spec.freq);
    bool isRead = samples && SDL_AudioStreamPut(samples, data, int(size)) == 0 && SDL_AudioStreamFlush(samples) == 0;
    if (isRead) {
        clip.Samples.resize(std::size_t(SDL_AudioStreamAvailable(samples)) / sizeof(std::int16_t));
        SDL_AudioStreamGet(samples, clip.Samples.data(), int(clip.Samples.size() * sizeof(std::int16_t)));
    }
    SDL_FreeAudioStream(samples);
    SDL_FreeWAV(data);
    if (!isRead || clip.Samples.empty())
        throw std::runtime_error("an empty or unknown kind of sound");
    return clip;
}
