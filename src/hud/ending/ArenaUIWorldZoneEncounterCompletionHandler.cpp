#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"

#include "encounters/ArenaConfig.h"
#include "encounters/IEncounterAnalytics.h"
#include "engine/container/Container.h"
#include "hud/ending/ArenaUICompletionHandler.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalTempSave.h"
#include "schema/design_generated.h"

namespace
{
class ArenaUIWorldZoneEncounterCompletionHandler final : public ArenaUICompletionHandler
{
    void Inject(Container& services) override
    {
        ArenaUICompletionHandler::Inject(services);
        _request = &services.Get<const ArenaConfig>();
        _operations = &services.Get<ProfileInterface>();
        _profile = &services.Get<ILocalProfile>();
        _counts = &services.Get<LocalTempSave>();
        _analytics = &services.Get<IEncounterAnalytics>();
        _zone = services.Find<const Data::WorldZoneData>();
        _island = services.Find<const Data::IslandData>();
        _level = services.Find<const Data::LevelSetupData>();
    }

    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        _counts->IncrementSPEncounters();
        if (!summary.Outcome.LocalPlayerVictorious())
            co_return co_await (_zone ? _operations->FailLevel(*_zone, LocalMagicFind())
                                      : _operations->FailLevel(*_level, LocalMagicFind()));
        const int encounterLevel = _request->Setup.EncounterLevel;
        if (_zone)
            co_return co_await _operations->FinishLevel(*_zone, encounterLevel, LocalMagicFind());

        const bool savesProgress = _profile->HasUnlockedIsland(Data::Text(_island->IslandId()));
        const bool isFirstTime = savesProgress && !_profile->HasCompletedNodeId(Data::Text(_level->LevelId()));
        co_return co_await _operations->FinishLevel(isFirstTime, *_island, *_level, encounterLevel, LocalMagicFind(),
                                                    savesProgress);
    }

    void Report(const GameSummary& summary) override
    {
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        if (_level)
            _analytics->ReportLevelState(isWon ? EncounterState::Won : EncounterState::Lost, *_level);
    }

    const ArenaConfig* _request = nullptr;
    ProfileInterface* _operations = nullptr;
    const LocalProfile* _profile = nullptr;
    LocalTempSave* _counts = nullptr;
    IEncounterAnalytics* _analytics = nullptr;
    const Data::WorldZoneData* _zone = nullptr; // this one, or the next two
    const Data::IslandData* _island = nullptr;
    const Data::LevelSetupData* _level = nullptr;
};
} // namespace

Template ArenaWorldZoneCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIWorldZoneEncounterCompletionHandler>();
}
