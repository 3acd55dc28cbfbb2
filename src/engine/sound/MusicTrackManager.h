#pragma once
#include "engine/sound/MusicManager.h"
#include "engine/sound/MusicPlayer.h"

// Keeps a player for each piece that somebody wants, and cross-fades to the one that the music manager has chosen.
class MusicTrackManager
{
public:
    MusicTrackManager(const MusicManager& music, AudioMixer& mixer);

    void Update(float unscaledSeconds); // once a frame

private:
    void CreateClip(const MusicClipPtr& clip);
    void RemoveClip(const MusicClipPtr& clip);

    const MusicManager& _musicManager;
    AudioMixer& _mixer;
    std::vector<std::unique_ptr<MusicPlayer>> _players; // also those that fade out for good
    DisposableGroup _ties;
};
