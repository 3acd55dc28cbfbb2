#include "engine/sound/SoundSwitches.h"

#include "base/Preferences.h"
#include "engine/sound/AudioMixerManager.h"

namespace
{
constexpr const char* Music = "musicPref";
constexpr const char* Sound = "soundPref";
} // namespace

SoundSwitches::SoundSwitches(AudioMixerManager& mixer, Preferences& preferences)
    : _mixer(mixer), _preferences(preferences)
{
    Apply();
}

bool SoundSwitches::IsMusicOn() const
{
    return _preferences.GetInt(Music, 1) > 0;
}

bool SoundSwitches::IsSoundOn() const
{
    return _preferences.GetInt(Sound, 1) > 0;
}

void SoundSwitches::SwitchMusic(bool isOn)
{
    _preferences.Set(Music, int(isOn));
    Apply();
}

void SoundSwitches::SwitchSound(bool isOn)
{
    _preferences.Set(Sound, int(isOn));
    Apply();
}

void SoundSwitches::Apply()
{
    _mixer.SetBackgroundVol(IsMusicOn() ? 0 : -80);
    _mixer.SetSoundEffectVol(IsSoundOn() ? 0 : -80);
}
