#include "hud/ending/ArenaUIMPQuickPlayCompletionHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "encounters/IEncounterAnalytics.h"
#include "engine/container/Container.h"
#include "hud/ending/ArenaUICompletionHandler.h"
#include "profile/saves/LocalTempSave.h"
#include "sim/players/SimTeam.h"

#include <algorithm>

namespace
{
class ArenaUIMPQuickPlayCompletionHandler final : public ArenaUICompletionHandler
{
    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        Services().Get<LocalTempSave>().IncrementMPEncounters();
        co_return co_await Services().Get<ProfileInterface>().FinishMPQuickPlayMatch(OpponentLevel(), summary,
                                                                                     LocalMagicFind());
    }

    int OpponentLevel() const
    {
        const auto& teams = Services().Get<ArenaTeamManager>();
        const ArenaPlayer* player = teams.LocalPlayer.Value();
        const auto* enemies = player ? teams.GetFirstEnemySimTeam(player->Player.CurrentTeam->TeamNumber) : nullptr;
        int level = 1;
        if (enemies)
            for (const QvSim::SimPlayer* enemy : enemies->CurrentPlayers)
                level = std::max(level, enemy->Setup.PlayerLevel);
        return level;
    }

    void Report(const GameSummary& summary) override
    {
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        Services().Get<IEncounterAnalytics>().ReportQuickPlayOutcome(isWon ? EncounterState::Won
                                                                           : EncounterState::Lost);
    }
};
} // namespace

Template ArenaMPQuickPlayCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIMPQuickPlayCompletionHandler>();
}
