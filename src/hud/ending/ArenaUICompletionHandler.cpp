#include "hud/ending/ArenaUICompletionHandler.h"

#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "encounters/ArenaConfig.h"
#include "encounters/IEncounterAnalytics.h"
#include "engine/container/Container.h"
#include "hud/ending/ArenaUIWindowGameOver.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "profile/saves/LocalTempSave.h"

void ArenaUICompletionHandler::Inject(Container& services)
{
    _services = &services;
    _overlays = &services.Get<DismissableOverlayManager>();
    Request = &services.Get<const ArenaConfig>();
    Zone = services.Find<const Data::WorldZoneData>();
    Island = services.Find<const Data::IslandData>();
    Level = services.Find<const Data::LevelSetupData>();
    Teams = &services.Get<ArenaTeamManager>();
    Operations = &services.Get<ProfileInterface>();
    Player = &services.Get<ILocalProfile>();
    Counts = &services.Get<LocalTempSave>();
    Analytics = &services.Get<IEncounterAnalytics>();
    Object().Get<ArenaEncounterCompletionHandler>()->OnEncounterCompletion.Subscribe(
        [this](const GameSummary& summary, const Task<>& ending) { Complete(summary, ending).Forget(); });
}

Task<> ArenaUICompletionHandler::Complete(GameSummary summary, Task<> ending)
{
    const CancelToken battleLeft = Token();
    const auto recording = Wait(Record(summary), battleLeft);
    const TaskStatus status = co_await Outcome(recording);
    if (co_await Outcome(ending) == TaskStatus::Cancelled || battleLeft.IsCancelled())
        co_return;
    if (status == TaskStatus::Completed) {
        Report(summary);
        ShowGameOverWindow(*_services, summary, recording.Value().X.value_or(Profile::XResponseT()));
        co_return;
    }
    Log::Exception(recording.Error());
    ShowGameOverWindow(*_services, summary, {});
    AddSimpleUIErrorModal(_overlays->Object())
        .Show("Not saved", "This battle could not be saved, so it brings no rewards. Sorry!");
}

int ArenaUICompletionHandler::LocalMagicFind() const
{
    const ArenaPlayerConfig* player = Teams->LocalPlayerConfig();
    return player ? player->ArenaPlayerBehaviourConfig.PlayerItemLoadout.MagicFind() : 0;
}
