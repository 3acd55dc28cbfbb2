#pragma once
#include "engine/sound/AudioMixer.h"
#include "reactive/Lens.h"

class Clock;

// A short sound and how it is played.
struct SoundEffectData {
    AudioClipPtr AudioClip;
    float Vol = 1; // 0 to 1
    float MinPitch = 1;
    float MaxPitch = 1;       // each time another one between the two
    float MaxSecondsLate = 0; // each time another delay up to that
    float MaxDistance = 50;
    float SpatialBlend = 1; // 0: equally loud everywhere
    AudioRolloff RollOffMode = AudioRolloff::Logarithmic;
    std::string MixerOverride; // the mixer's group to play in; none counts as a sound effect
};

// Plays short sounds to their end, also when the scene in which they began is gone. They follow "SoundEffectVol".
class SoundEffectsManager
{
public:
    SoundEffectsManager(AudioMixer& mixer, const Clock& clock) : _mixer(mixer), _clock(clock) {}

    // While a scene has only just been loaded nothing is heard: what stands there from the start makes no noise.
    // Recycled, the clip begins anew where it is sounding already, instead of once more. False when it can't be heard.
    bool PlayOneShot(const SoundEffectData& effect, const Vector3& position, bool recycleClip = false);

    // To what the player does: heard at all times, and equally loud everywhere. One press has one answer: the last one
    // takes the place of what was to be heard before it.
    void Answer(const AudioClipPtr& clip);

    // Ends when the sound has, however that comes; at once when it can't be heard.
    Task<> PlayToEnd(const SoundEffectData& effect, const Vector3& position, bool recycleClip = false);
    // Sounds over and over, equally loud everywhere, until the lens is finished.
    Ref<BooleanLens> RequestLoop(const SoundEffectData& effect);

    void Update(); // once a frame: the camera that listens may have moved

private:
    struct Sounding {
        std::shared_ptr<AudioVoice> Voice;
        float Volume;
        std::string Group;
        AudioPlacement Placement;
        TaskSource<> Ending;
    };
    Sounding& Begin(const SoundEffectData& effect, std::shared_ptr<AudioVoice> voice, const AudioPlacement& placement);

    AudioMixer& _mixer;
    const Clock& _clock;
    std::vector<Sounding> _sounding;
    std::weak_ptr<AudioVoice> _answer;
    double _answered = 0; // on the clock that always runs
};
