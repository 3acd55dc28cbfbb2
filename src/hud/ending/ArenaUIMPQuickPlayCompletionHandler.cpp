#include "hud/ending/ArenaUIMPQuickPlayCompletionHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "encounters/ArenaConfig.h"
#include "encounters/CampaignProgress.h"
#include "encounters/IEncounterAnalytics.h"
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
        Counts->IncrementMPEncounters();
        _wonStage = summary.Outcome.LocalPlayerVictorious() ? FindNextStage() : nullptr;
        if (!_wonStage)
            co_return co_await Operations->FinishMPQuickPlayMatch(OpponentLevel(), summary, LocalMagicFind());
        co_return co_await Operations->FinishPartyLevel(*Island, *_wonStage, Request->Setup.EncounterLevel,
                                                        LocalMagicFind());
    }

    // The one that was played, if it is what this player has to win next in the campaign.
    const Data::LevelSetupData* FindNextStage() const
    {
        const bool isNext = Level && Island && CampaignProgress::IsNext(Data::Text(Level->LevelId()), *Island, *Player);
        return isNext ? Level : nullptr;
    }

    int OpponentLevel() const
    {
        const ArenaPlayer* player = Teams->LocalPlayer.Value();
        const auto* enemies = player ? Teams->GetFirstEnemySimTeam(player->Player.CurrentTeam->TeamNumber) : nullptr;
        int level = 1;
        if (enemies)
            for (const QvSim::SimPlayer* enemy : enemies->CurrentPlayers)
                level = std::max(level, enemy->Setup.PlayerLevel);
        return level;
    }

    void Report(const GameSummary& summary) override
    {
        const bool isWon = summary.Outcome.LocalPlayerVictorious();
        if (_wonStage)
            Analytics->ReportLevelState(EncounterState::Won, *_wonStage);
        else
            Analytics->ReportQuickPlayOutcome(isWon ? EncounterState::Won : EncounterState::Lost);
    }

    const Data::LevelSetupData* _wonStage = nullptr;
};
} // namespace

Template ArenaMPQuickPlayCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIMPQuickPlayCompletionHandler>();
}
