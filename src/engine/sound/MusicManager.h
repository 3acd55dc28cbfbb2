#pragma once
#include "engine/sound/MusicClip.h"
#include "reactive/LensManager.h"
#include "reactive/ReactiveList.h"
#include "reactive/ReactiveProperty.h"

// Chooses the background music. Whoever wants a piece asks for it with a priority, and finishes the lens when it is no
// longer wanted: of all wishes the highest priority is heard, among equals the oldest. MusicTrackManager plays it.
class MusicManager
{
public:
    class MusicChoiceLens final : public Lens
    {
    public:
        MusicClipPtr ClipData;
        ReactiveProperty<int> Priority;
        float Volume = 1;
        float Liveliness = 0; // how much is heard of what joins in; changes glide
    };

    Ref<MusicChoiceLens> RequestMusicLens(MusicClipPtr clip, int priority);
    Ref<MusicChoiceLens> RequestMusicLens(AudioClipPtr clip, int priority); // a piece of its own, each time

    const MusicChoiceLens* CurrentWish() const; // none when nobody wants any music
    const ReadOnlyReactiveProperty<MusicClipPtr>& CurrentClip() const { return _currentClip; }
    const ReactiveList<MusicClipPtr>& ActiveClips() const { return _activeClips; } // all that somebody wants

private:
    void UpdateAudioLens();
    void RemoveUnlessWanted(const MusicClipPtr& clip);

    LensManager<MusicChoiceLens> _musicLensManager;
    ReactiveProperty<MusicClipPtr> _currentClip;
    ReactiveList<MusicClipPtr> _activeClips;
    DisposableGroup _ties;
};
