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
    void Inject(Container& services) override
    {
        ArenaUICompletionHandler::Inject(services);
        _request = &services.Get<const ArenaConfig>();
        _operations = &services.Get<ProfileInterface>();
        _profile = &services.Get<ILocalProfile>();
        _counts = &services.Get<LocalTempSave>();
        _teams = &services.Get<ArenaTeamManager>();
        _analytics = &services.Get<IEncounterAnalytics>();
        _island = services.Find<const Data::IslandData>();
        _level = services.Find<const Data::LevelSetupData>();
    }

    Task<ProfileInterface::Response> Record(GameSummary summary) override
    {
        _counts->IncrementMPEncounters();
        _wonStage = summary.Outcome.LocalPlayerVictorious() ? FindNextStage() : nullptr;
        if (!_wonStage)
            co_return co_await _operations->FinishMPQuickPlayMatch(OpponentLevel(), summary, LocalMagicFind());
        co_return co_await _operations->FinishPartyLevel(*_island, *_wonStage, _request->Setup.EncounterLevel,
                                                         LocalMagicFind());
    }

    // The one that was played, if it is what this player has to win next in the campaign.
    const Data::LevelSetupData* FindNextStage() const
    {
        const bool isNext =
            _level && _island && CampaignProgress::IsNext(Data::Text(_level->LevelId()), *_island, *_profile);
        return isNext ? _level : nullptr;
    }

    int OpponentLevel() const
    {
        const ArenaPlayer* player = _teams->LocalPlayer.Value();
        const auto* enemies = player ? _teams->GetFirstEnemySimTeam(player->Player.CurrentTeam->TeamNumber) : nullptr;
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
            _analytics->ReportLevelState(EncounterState::Won, *_wonStage);
        else
            _analytics->ReportQuickPlayOutcome(isWon ? EncounterState::Won : EncounterState::Lost);
    }

    const ArenaConfig* _request = nullptr;
    ProfileInterface* _operations = nullptr;
    const LocalProfile* _profile = nullptr;
    LocalTempSave* _counts = nullptr;
    const ArenaTeamManager* _teams = nullptr;
    IEncounterAnalytics* _analytics = nullptr;
    const Data::IslandData* _island = nullptr; // on which the match was played, with its stage; or none
    const Data::LevelSetupData* _level = nullptr;
    const Data::LevelSetupData* _wonStage = nullptr;
};
} // namespace

Template ArenaMPQuickPlayCompletionHandlerTemplate()
{
    return CompletionHandlerTemplate<ArenaUIMPQuickPlayCompletionHandler>();
}
