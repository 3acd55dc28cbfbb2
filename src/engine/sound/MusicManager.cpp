#include "engine/sound/MusicManager.h"

namespace
{
constexpr float FullVolume = 0.25f;
constexpr float VolumePerSecond = 1;
constexpr float LivelinessPerSecond = 0.5f;
} // namespace

Ref<MusicManager::MusicChoiceLens> MusicManager::RequestMusicLens(AudioClipPtr clip, int priority)
{
    const Ref<MusicChoiceLens> wish = _wishes.CreateLens();
    wish->Clip = std::move(clip);
    wish->Priority.Set(priority);
    return wish;
}

const MusicManager::MusicChoiceLens* MusicManager::Current() const
{
    const auto& wishes = _wishes.Lenses();
    const auto first = std::ranges::max_element(wishes, {}, [](const auto& wish) { return wish->Priority.Value(); });
    return first == wishes.end() ? nullptr : &**first;
}

AudioClipPtr MusicManager::CurrentClip() const
{
    const MusicChoiceLens* current = Current();
    return current ? current->Clip : nullptr;
}

bool MusicManager::IsWanted(const AudioClipPtr& clip) const
{
    return std::ranges::any_of(_wishes.Lenses(), [&clip](const auto& wish) { return wish->Clip == clip; });
}

MusicManager::Track& MusicManager::TrackOf(const AudioClipPtr& clip)
{
    const auto found = std::ranges::find(_tracks, clip, [](const Track& track) { return track.Voice->Clip; });
    if (found != _tracks.end())
        return *found;
    Track& track = _tracks.emplace_back(std::make_shared<AudioVoice>());
    track.Voice->Clip = clip;
    track.Voice->Loops = true;
    track.Voice->SecondChannel = 0;
    _mixer.Play(track.Voice);
    return track;
}

void MusicManager::Update(float unscaledSeconds)
{
    const MusicChoiceLens* current = Current();
    if (current && current->Clip) {
        std::atomic<float>& liveliness = TrackOf(current->Clip).Voice->SecondChannel;
        liveliness = MoveTowards(liveliness, current->Liveliness, LivelinessPerSecond * unscaledSeconds);
    }
    for (Track& track : _tracks) {
        const float target = current && track.Voice->Clip == current->Clip ? FullVolume * current->Volume : 0;
        track.Volume = MoveTowards(track.Volume, target, VolumePerSecond * unscaledSeconds);
        _mixer.Place(*track.Voice, track.Volume, "BackgroundMusic", {});
        const bool isWanted = IsWanted(track.Voice->Clip);
        track.Voice->IsPaused = track.Volume == 0 && isWanted;
        track.Voice->IsStopped = track.Volume == 0 && !isWanted;
    }
    std::erase_if(_tracks, [](const Track& track) { return track.Voice->IsStopped.load(); });
}
