#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"

#include "encounters/ArenaConfig.h"
#include "encounters/IEncounterAnalytics.h"
#include "hud/ending/ArenaUICompletionHandler.h"
#include "profile/saves/LocalTempSave.h"
#include "schema/design_generated.h"

namespace
{
class ArenaUIWorldZoneEncounterCompletionHandler final : public ArenaUICompletionHandler
{
    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        Counts->IncrementSPEncounters();
        if (!summary.Outcome.LocalPlayerVictorious())
            co_return co_await (Zone ? Operations->FailLevel(*Zone, LocalMagicFind())
                                     : Operations->FailLevel(*Level, LocalMagicFind()));
        const int encounterLevel = Request->Setup.EncounterLevel;
        if (Zone)
            co_return co_await Operations->FinishLevel(*Zone, encounterLevel, LocalMagicFind());

        const bool savesProgress = Player->HasUnlockedIsland(Data::Text(Island->IslandId()));
        const bool isFirstTime = savesProgress && !Player->HasCompletedNodeId(Data::Text(Level->LevelId()));
        co_return co_await Operations->FinishLevel(isFirstTime, *Island, *Level, encounterLevel, LocalMagicFind(),
                                                   savesProgress);
    }

    void Report(const GameSummary& summary) override
    {
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        if (Level)
            Analytics->ReportLevelState(isWon ? EncounterState::Won : EncounterState::Lost, *Level);
    }
};
} // namespace

Template ArenaWorldZoneCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIWorldZoneEncounterCompletionHandler>();
}
