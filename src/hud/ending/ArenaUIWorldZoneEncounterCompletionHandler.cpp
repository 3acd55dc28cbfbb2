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
    const Data::LevelSetupData* Level() const { return Services().Find<const Data::LevelSetupData>(); }

    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        Services().Get<LocalTempSave>().IncrementSPEncounters();
        auto& profile = Services().Get<ProfileInterface>();
        const auto* zone = Services().Find<const Data::WorldZoneData>();
        if (!summary.Outcome.LocalPlayerVictorious())
            co_return co_await (zone ? profile.FailLevel(*zone, LocalMagicFind())
                                     : profile.FailLevel(*Level(), LocalMagicFind()));
        const int encounterLevel = Services().Get<ArenaConfig>().Setup.EncounterLevel;
        if (zone)
            co_return co_await profile.FinishLevel(*zone, encounterLevel, LocalMagicFind());

        const auto& island = Services().Get<const Data::IslandData>();
        const auto& progress = Services().Get<ILocalProfile>();
        const bool savesProgress = progress.HasUnlockedIsland(Data::Text(island.IslandId()));
        const bool isFirstTime = savesProgress && !progress.HasCompletedNodeId(Data::Text(Level()->LevelId()));
        co_return co_await profile.FinishLevel(isFirstTime, island, *Level(), encounterLevel, LocalMagicFind(),
                                               savesProgress);
    }

    void Report(const GameSummary& summary) override
    {
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        if (const auto* level = Level())
            Services().Get<IEncounterAnalytics>().ReportLevelState(isWon ? EncounterState::Won : EncounterState::Lost,
                                                                   *level);
    }
};
} // namespace

Template ArenaWorldZoneCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIWorldZoneEncounterCompletionHandler>();
}
