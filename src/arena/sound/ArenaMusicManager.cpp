/*
 * Plays the music of a battle and adapts it to the fight. Battle events add heat, which cools in
 * Update and is passed to the running music as liveliness. The outcome of the game ends that
 * music, and the end of the closing sequence starts the calm piece after a delay. Both pieces go
 * through Play, which holds the current one in _music; that stays null until a clip has loaded.
 */
#include "arena/sound/ArenaMusicManager.h"

#include "arena/battle/ArenaObservables.h"
#include "base/Clock.h"
#include "encounters/ArenaConfig.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "reactive/FrameWaits.h"
#include "sim/events/SimEvent.h"

#include <algorithm>
#include <cmath>

using QvSim::SimEvent;
using QvSim::SimEventType;

namespace
{
constexpr int Priority = 1;
constexpr float VolumeWhilePaused = 0.35f;
constexpr double JingleMilliseconds = 5500; // of victory and defeat
constexpr float SecondsToCool = 6;          // to a third

// A skirmish that goes on brings a third of the full heat, a siege all of it.
float HeatOf(SimEventType type)
{
    switch (type) {
    case SimEventType::SlugTookDamage:
        return 0.012f;
    case SimEventType::SlugTowerTookDamage:
    case SimEventType::DefenseTowerHealthChanged:
    case SimEventType::GorvaldTookDamage:
        return 0.02f;
    case SimEventType::NexusTookDamage:
        return 0.05f;
    // Events that are no damage leave the heat as it is.
    default:
        return 0;
    }
}
} // namespace

void ArenaMusicManager::Inject(Container& services)
{
    _request = &services.Get<const ArenaConfig>();
    _clock = &services.Get<Clock>();
    _assets = &services.Get<Assets>();
    _musicManager = &services.Get<MusicManager>();
    _frames = &services.Get<FrameWaits>();
    _observables = &services.Get<IReadOnlyArenaObservables>();
    // Hits add up and stop at 1: from cold, twenty on a nexus close together fill it.
    services.Get<Observable<const SimEvent*>>()
        .Subscribe([this](const SimEvent* event) { _heat = std::min(1.0f, _heat + HeatOf(event->EventType)); })
        .AddTo(*this);
    _observables->GameOverOutcome().Subscribe([this](const GameOverOutcome&) { Stop(); }).AddTo(*this);
    _observables->GameOverAndEndSequenceFinished()
        .Subscribe([this](const GameSummary&) { PlayAfterJingle().Forget(); })
        .AddTo(*this);
}

void ArenaMusicManager::Start()
{
    const std::string& id = _request->Setup.BackgroundAudioID;
    // Without an id the battle has no music.
    if (!id.empty())
        Play("Music/" + id).Forget();
}

void ArenaMusicManager::Update()
{
    // The exponential makes the cooling independent of the frame rate: after 6 seconds about 0.37
    // of the heat is left. It stands before the check for music, so heat also fades while none
    // plays.
    _heat *= std::exp(-_clock->UnscaledFrameTime() / SecondsToCool);
    if (!_music)
        return;
    _music->Liveliness = _heat;
    _music->Volume = _observables->IsSimPaused().Value() ? VolumeWhilePaused : 1;
}

void ArenaMusicManager::Stop()
{
    // There may be nothing to finish, as when no music was set.
    if (_music)
        _music->Finish();
    _music = nullptr;
}

Task<> ArenaMusicManager::Play(std::string address)
{
    const AudioClipPtr clip = co_await _assets->Load<AudioClip>(address, Token());
    // A clip that cannot be had leaves the battle silent.
    if (!clip)
        co_return;
    _music = _musicManager->RequestMusicLens(clip, Priority);
    // Ties the request to this component, so it does not outlive it.
    _music->AsDisposable().AddTo(*this);
}

Task<> ArenaMusicManager::PlayAfterJingle()
{
    // Unscaled, so a slowed or stopped game time does not stretch the wait.
    co_await _frames->Delay(JingleMilliseconds, DelayClock::Unscaled, Token());
    co_await Play("Music/calm");
}
