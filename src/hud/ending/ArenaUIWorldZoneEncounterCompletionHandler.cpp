#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"

#include "data/Record.h"
#include "encounters/ArenaConfig.h"
#include "encounters/IEncounterAnalytics.h"
#include "encounters/IEncounterProfile.h"
#include "engine/container/Container.h"
#include "hud/ending/ArenaUICompletionHandler.h"
#include "schema/design_generated.h"

namespace
{
class ArenaUIWorldZoneEncounterCompletionHandler final : public ArenaUICompletionHandler
{
    const Data::LevelSetupData* Level() const { return Services().Find<const Data::LevelSetupData>(); }

    Task<Profile::XResponseT> Record(GameSummary summary) override
    {
        auto& profile = Services().Get<IEncounterProfile>();
        profile.IncrementSPEncounters();
        const auto* level = Level();
        if (!summary.Outcome.LocalPlayerVictorious())
            co_return co_await profile.FailLevel(level, LocalMagicFind());

        const auto* island = Services().Find<const Data::IslandData>();
        const bool savesProgress = island && profile.HasUnlockedIsland(Data::Text(island->IslandId()));
        const bool isFirstTime = savesProgress && level && !profile.HasCompletedNodeId(Data::Text(level->LevelId()));
        co_return co_await profile.FinishLevel({
            .Level = level,
            .Island = island,
            .EncounterLevel = Services().Get<ArenaConfig>().Setup.EncounterLevel,
            .MagicFind = LocalMagicFind(),
            .IsFirstTime = isFirstTime,
            .SavesProgress = savesProgress,
        });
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
