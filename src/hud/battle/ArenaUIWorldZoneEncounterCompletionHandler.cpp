#include "hud/battle/ArenaUIWorldZoneEncounterCompletionHandler.h"

#include "arena/battle/ArenaConfig.h"
#include "arena/battle/ArenaEncounterCompletionHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "data/Record.h"
#include "engine/container/Container.h"
#include "hud/battle/ArenaUIWindowGameOver.h"
#include "hud/battle/IEncounterProfile.h"
#include "schema/design_generated.h"

namespace
{
class ArenaUIWorldZoneEncounterCompletionHandler final : public Component
{
public:
    void Inject(Container& services) override
    {
        _services = &services;
        Object().Get<ArenaEncounterCompletionHandler>()->OnEncounterCompletion.Subscribe(
            [this](const GameSummary& summary) { Complete(summary).Forget(); });
    }

private:
    Task<> Complete(GameSummary summary)
    {
        const auto recording = Record(summary);
        Profile::XResponseT received;
        if (co_await Outcome(recording) == TaskStatus::Completed)
            received = recording.Value();
        else
            Log::Exception(recording.Error());
        ShowGameOverWindow(*_services, summary, received);
    }

    Task<Profile::XResponseT> Record(GameSummary summary)
    {
        auto& profile = _services->Get<IEncounterProfile>();
        profile.IncrementSPEncounters();
        const auto* level = _services->Find<const Data::LevelSetupData>();
        const auto* island = _services->Find<const Data::IslandData>();
        const ArenaPlayerConfig* player = _services->Get<ArenaTeamManager>().LocalPlayerConfig();
        const int magicFind = player ? player->ArenaPlayerBehaviourConfig.PlayerItemLoadout.MagicFind() : 0;
        if (!summary.Outcome.LocalPlayerVictorious())
            co_return co_await profile.FailLevel(level, magicFind);

        const bool savesProgress = island && profile.HasUnlockedIsland(Data::Text(island->IslandId()));
        const bool isFirstTime = savesProgress && level && !profile.HasCompletedNodeId(Data::Text(level->LevelId()));
        co_return co_await profile.FinishLevel({
            .Level = level,
            .Island = island,
            .EncounterLevel = _services->Get<ArenaConfig>().Setup.EncounterLevel,
            .MagicFind = magicFind,
            .IsFirstTime = isFirstTime,
            .SavesProgress = savesProgress,
        });
    }

    Container* _services = nullptr;
};
} // namespace

Template ArenaWorldZoneCompletionHandlerTemplate()
{
    return {"Completion", [](SceneObject& object) {
                object.Add<ArenaEncounterCompletionHandler>();
                object.Add<ArenaUIWorldZoneEncounterCompletionHandler>();
            }};
}
