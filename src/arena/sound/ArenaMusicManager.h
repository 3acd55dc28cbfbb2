#pragma once
#include "engine/scene/Component.h"
#include "engine/sound/MusicManager.h"
#include "reactive/Task.h"

struct ArenaConfig;
class Assets;
class Clock;
class FrameWaits;
class IReadOnlyArenaObservables;

// Asks for the music of this battle while it lasts, and for calm music after it. The hotter the fight, the livelier it
// is; while the battle is paused it is soft.
class ArenaMusicManager final : public Component
{
public:
    void Inject(Container& services) override;
    void Start() override;
    void Update() override;

private:
    Task<> Play(std::string address);
    Task<> PlayAfterJingle();
    void Stop();

    const ArenaConfig* _request = nullptr;
    Clock* _clock = nullptr;
    Assets* _assets = nullptr;
    MusicManager* _musicManager = nullptr;
    FrameWaits* _frames = nullptr;
    const IReadOnlyArenaObservables* _observables = nullptr;
    Ref<MusicManager::MusicChoiceLens> _music;
    float _heat = 0; // of the fight, up to 1
};
