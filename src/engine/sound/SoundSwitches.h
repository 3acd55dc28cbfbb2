#pragma once

class AudioMixerManager;
class Preferences;

// The player's switches for music and for all other sounds. They are remembered on this device; at first both are on.
class SoundSwitches
{
public:
    SoundSwitches(AudioMixerManager& mixer, Preferences& preferences);

    bool IsMusicOn() const;
    bool IsSoundOn() const;
    void SwitchMusic(bool isOn);
    void SwitchSound(bool isOn);

private:
    void Apply();

    AudioMixerManager& _mixer;
    Preferences& _preferences;
};
