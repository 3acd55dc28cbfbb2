#include "hud/ending/ArenaUIMPQuickPlayCompletionHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "encounters/CampaignProgress.h"
#include "encounters/IEncounterAnalytics.h"
#include "engine/container/Container.h"
#include "hud/ending/ArenaUICompletionHandler.h"
#include "profile/saves/LocalTempSave.h"
#include "schema/design_generated.h"
#include "sim/players/SimTeam.h"

#include <algorithm>

namespace
{
class ArenaUIMPQuickPlayCompletionHandler final : public ArenaUICompletionHandler
{
    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        Services().Get<LocalTempSave>().IncrementMPEncounters();
        auto& profile = Services().Get<ProfileInterface>();
        _wonStage = summary.Outcome.LocalPlayerVictorious() ? FindNextStage() : nullptr;
        if (!_wonStage)
            co_return co_await profile.FinishMPQuickPlayMatch(OpponentLevel(), summary, LocalMagicFind());
        const int encounterLevel = Services().Get<ArenaConfig>().Setup.EncounterLevel;
        co_return co_await profile.FinishPartyLevel(Services().Get<const Data::IslandData>(), *_wonStage,
                                                    encounterLevel, LocalMagicFind());
    }

    // The one that was played, if it is what this player has to win next in the campaign.
    const Data::LevelSetupData* FindNextStage() const
    {
        const auto* level = Services().Find<const Data::LevelSetupData>();
        const auto* island = Services().Find<const Data::IslandData>();
        const bool isNext =
            level && island &&
            CampaignProgress::IsNext(Data::Text(level->LevelId()), *island, Services().Get<ILocalProfile>());
        return isNext ? level : nullptr;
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
        auto& analytics = Services().Get<IEncounterAnalytics>();
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        if (_wonStage)
            analytics.ReportLevelState(EncounterState::Won, *_wonStage);
        else
            analytics.ReportQuickPlayOutcome(isWon ? EncounterState::Won : EncounterState::Lost);
    }

    const Data::LevelSetupData* _wonStage = nullptr;
};
} // namespace

Template ArenaMPQuickPlayCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIMPQuickPlayCompletionHandler>();
}
