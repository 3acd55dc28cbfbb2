#include "engine/sound/MusicTrackManager.h"

MusicTrackManager::MusicTrackManager(const MusicManager& music, AudioMixer& mixer) : _musicManager(music), _mixer(mixer)
{
    for (const MusicClipPtr& clip : music.ActiveClips())
        CreateClip(clip);
    music.ActiveClips().Added().Subscribe([this](const auto& added) { CreateClip(added.Item); }).AddTo(_ties);
    music.ActiveClips().Removed().Subscribe([this](const auto& removed) { RemoveClip(removed.Item); }).AddTo(_ties);
}

void MusicTrackManager::CreateClip(const MusicClipPtr& clip)
{
    if (clip)
        _players.push_back(std::make_unique<MusicPlayer>(_mixer, clip));
}

void MusicTrackManager::RemoveClip(const MusicClipPtr& clip)
{
    for (const auto& player : _players)
        if (player->Clip() == clip)
            player->MarkForDestruction();
}

void MusicTrackManager::Update(float unscaledSeconds)
{
    const MusicManager::MusicChoiceLens* current = _musicManager.CurrentWish();
    for (const auto& player : _players) {
        player->Mute();
        if (current && player->Clip() == current->ClipData) {
            player->VolTarget = MusicPlayer::DefaultVol * current->Volume;
            player->LivelinessTarget = current->Liveliness;
        }
        player->Update(unscaledSeconds);
    }
    std::erase_if(_players, [](const auto& player) { return player->HasEnded(); });
}
