#include "engine/sound/MusicManager.h"

Ref<MusicManager::MusicChoiceLens> MusicManager::RequestMusicLens(AudioClipPtr clip, int priority)
{
    return RequestMusicLens(std::make_shared<const MusicClip>(std::move(clip)), priority);
}

Ref<MusicManager::MusicChoiceLens> MusicManager::RequestMusicLens(MusicClipPtr clip, int priority)
{
    const Ref<MusicChoiceLens> wish = _musicLensManager.CreateLens();
    wish->ClipData = clip;
    wish->Priority.Set(priority);
    wish->Priority.Subscribe([this] { UpdateAudioLens(); }).AddTo(_ties);
    if (!_activeClips.Contains(clip))
        _activeClips.Add(clip);
    wish->Always([this, clip] {
            UpdateAudioLens();
            RemoveUnlessWanted(clip);
        })
        .AddTo(_ties);
    return wish;
}

const MusicManager::MusicChoiceLens* MusicManager::CurrentWish() const
{
    const auto& wishes = _musicLensManager.Lenses();
    const auto first = std::ranges::max_element(wishes, {}, [](const auto& wish) { return wish->Priority.Value(); });
    return first == wishes.end() ? nullptr : &**first;
}

void MusicManager::UpdateAudioLens()
{
    const MusicChoiceLens* current = CurrentWish();
    _currentClip.Set(current ? current->ClipData : nullptr);
}

void MusicManager::RemoveUnlessWanted(const MusicClipPtr& clip)
{
    const auto wants = [&clip](const auto& wish) { return wish->ClipData == clip; };
    if (std::ranges::none_of(_musicLensManager.Lenses(), wants))
        _activeClips.Remove(clip);
}
