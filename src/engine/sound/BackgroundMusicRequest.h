#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/MusicManager.h"

// Asks for a piece of music while its object is there. Of screens that name the same piece, it plays on through all.
//     scene.AddObject("Music").Add<BackgroundMusicRequest>(services.Get<MusicDatabase>().GetClip("hub"));
class BackgroundMusicRequest final : public Component
{
public:
    explicit BackgroundMusicRequest(MusicClipPtr clip = nullptr, int priority = 0)
        : Clip(std::move(clip)), Priority(priority)
    {
    }

    MusicClipPtr Clip;
    int Priority;

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    MusicManager* _musicManager = nullptr;
    Ref<MusicManager::MusicChoiceLens> _lens;
};
