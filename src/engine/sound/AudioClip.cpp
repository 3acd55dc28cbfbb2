/*
 * Turns the bytes of a sound file into a clip, or throws. FromFile looks at the first four bytes:
 * Ogg files are checked and kept packed, all others are read as WAV and unpacked at once into
 * 16-bit samples.
 */
#include "engine/sound/AudioClip.h"

#include <SDL_audio.h>
#include <SDL_error.h>
#include <opusfile.h>

#include <algorithm>
#include <functional>
#include <stdexcept>

namespace
{
// An hour of frames, 172,800,000, which fits the int of PackedFrames.
constexpr int LongestPacked = 48000 * 60 * 60;

AudioClip FromOpus(std::string file)
{
    int error = 0;
    const std::unique_ptr<OggOpusFile, decltype(&op_free)> opened(
        op_open_memory(reinterpret_cast<const unsigned char*>(file.data()), file.size(), &error), op_free);
    // A file that can't be opened gives 0 and a failed count is negative, so one test below
    // catches both, and empty sounds too.
    const ogg_int64_t frames = opened ? op_pcm_total(opened.get(), -1) : 0;
    if (frames <= 0 || frames > LongestPacked)
        throw std::runtime_error("a damaged sound");
    AudioClip clip;
    clip.Channels = op_channel_count(opened.get(), -1);
    // Seam has room for three channels, and a single link means that their number holds for the
    // whole file.
    if (clip.Channels > 3 || op_link_count(opened.get()) != 1)
        throw std::runtime_error("a sound of too many parts");
    clip.PackedFrames = int(frames);
    std::int16_t last[3] = {}, first[3] = {};
    if (op_pcm_seek(opened.get(), frames - 1) != 0 || op_read(opened.get(), last, clip.Channels, nullptr) != 1 ||
        op_pcm_seek(opened.get(), 0) != 0 || op_read(opened.get(), first, clip.Channels, nullptr) != 1)
        throw std::runtime_error("a damaged sound");
    // With a last sample of 500 and a first of 200, the seam is -300. Channels that the clip lacks
    // stay 0.
    std::ranges::transform(first, last, clip.Seam.begin(), std::minus());
    clip.Packed = std::move(file);
    return clip;
}

AudioClip FromWav(const std::string& file)
{
    SDL_AudioSpec spec;
    Uint8* data = nullptr;
    Uint32 size = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, &spec, &data, &size))
        throw std::runtime_error(std::string("not a sound: ") + SDL_GetError());

    AudioClip clip;
    clip.Rate = spec.freq;
    // Mono stays mono, and anything else is converted to two channels.
    clip.Channels = spec.channels == 1 ? 1 : 2;
    SDL_AudioStream* samples =
        SDL_NewAudioStream(spec.format, spec.channels, spec.freq, AUDIO_S16SYS, Uint8(clip.Channels), spec.freq);
    // The flush makes the stream give out the samples it would hold back while waiting for more.
    bool isRead = samples && SDL_AudioStreamPut(samples, data, int(size)) == 0 && SDL_AudioStreamFlush(samples) == 0;
    if (isRead) {
        clip.Samples.resize(std::size_t(SDL_AudioStreamAvailable(samples)) / sizeof(std::int16_t));
        SDL_AudioStreamGet(samples, clip.Samples.data(), int(clip.Samples.size() * sizeof(std::int16_t)));
    }
    // Both are freed before the throw below, as nothing else would free them.
    SDL_FreeAudioStream(samples);
    SDL_FreeWAV(data);
    if (!isRead || clip.Samples.empty())
        throw std::runtime_error("an empty or unknown kind of sound");
    return clip;
}
} // namespace

AudioClip AudioClip::FromFile(std::string file)
{
    return file.starts_with("OggS") ? FromOpus(std::move(file)) : FromWav(file);
}
