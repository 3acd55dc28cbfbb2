#pragma once
#include "engine/sound/AudioMixer.h"
#include "reactive/LensManager.h"
#include "reactive/ReactiveProperty.h"

// Plays the background music. Whoever wants a piece asks for it with a priority, and finishes the lens when it is no
// longer wanted: of all wishes the highest priority is heard, among equals the oldest. From one piece to the next the
// music cross-fades; a piece that was only covered goes on where it was. It follows "BackgroundVol".
class MusicManager
{
public:
    class MusicChoiceLens final : public Lens
    {
    public:
        AudioClipPtr Clip;
        ReactiveProperty<int> Priority;
        float Volume = 1;
        float Liveliness = 0; // how much of the clip's second channel joins in; changes glide
    };

    explicit MusicManager(AudioMixer& mixer) : _mixer(mixer) {}

    Ref<MusicChoiceLens> RequestMusicLens(AudioClipPtr clip, int priority);
    AudioClipPtr CurrentClip() const; // none when nobody wants any

    void Update(float unscaledSeconds); // once a frame

private:
    struct Track {
        std::shared_ptr<AudioVoice> Voice;
        float Volume = 0;
    };
    const MusicChoiceLens* Current() const;
    bool IsWanted(const AudioClipPtr& clip) const;
    Track& TrackOf(const AudioClipPtr& clip);

    AudioMixer& _mixer;
    LensManager<MusicChoiceLens> _wishes;
    std::vector<Track> _tracks;
};
