#include "engine/sound/MusicDatabase.h"

#include "engine/assets/Assets.h"

MusicClipPtr MusicDatabase::GetClip(std::string_view id)
{
    const auto known = _clips.find(id);
    if (known != _clips.end())
        return known->second;
    const std::string address = "Music/" + std::string(id), stinger = address + "_stinger";
    const AudioClipPtr clip = _assets.Get<AudioClip>(address);
    if (!clip)
        return nullptr;
    const bool hasStinger = _assets.Contents().Find(stinger) != nullptr;
    const auto music = std::make_shared<const MusicClip>(clip, hasStinger ? _assets.Get<AudioClip>(stinger) : nullptr);
    return _clips.emplace(id, music).first->second;
}
