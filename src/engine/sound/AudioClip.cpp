#include "engine/sound/AudioClip.h"
#include <SDL_audio.h>
#include <SDL_error.h>
#include <cstring>
#include <stdexcept>
#include <string>

AudioClip AudioClip::FromWav(std::string_view file)
{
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
