#include "hud/battle/ArenaUIController.h"

#include "arena/battle/ArenaEncounterCompletionHandler.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/IStoryNodePlayer.h"
#include "base/Log.h"
#include "data/Record.h"
#include "engine/container/Factory.h"
#include "engine/input/Keyboard.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/battle/IStoryScriptService.h"
#include "hud/menus/ArenaUIMenu.h"
#include "hud/parts/HudHint.h"
#include "hud/parts/HudParts.h"
#include "schema/design_generated.h"

void ArenaUIController::Inject(Container& services)
{
    _services = &services;
    _keyboard = &services.Get<Keyboard>();
}

void ArenaUIController::BeginBattle(Task<ArenaCompletionResult>)
{
    Hud->BeginBattle();
    _services->Get<IReadOnlyArenaObservables>()
        .GameOverAndEndSequenceFinished()
        .Subscribe([this](const GameSummary& summary) { RunGameEndSequence(summary).Forget(); })
        .AddTo(*this);
}

void ArenaUIController::PlayDialogue(const std::string& storyScript)
{
    if (storyScript.empty())
        return Log::Warning("dialogue is empty");
    PlaySound(Object(), "alert");
    Log::Information("Playing: " + storyScript);
    if (auto* stories = _services->Find<IStoryScriptService>())
        stories->PlayCombatScript(storyScript).Forget();
    else
        _services->Get<HudHint>().Show(storyScript); // somebody who only calls a line across the field
}

void ArenaUIController::Update()
{
    if (_keyboard->WentDown(Key::Escape))
        PressedPause();
}

void ArenaUIController::PressedPause()
{
    Menu->Hide();
    if (PauseMenu->IsActive())
        PauseMenu->Continue();
    else if (!_services->Get<IReadOnlyArenaObservables>().IsGameOver().Value())
        PauseMenu->Show();
}

Task<> ArenaUIController::RunGameEndSequence(GameSummary summary)
{
    Menu->Hide();
    Hud->Object().SetActive(false);
    if (summary.Outcome.LocalPlayerVictorious())
        co_await PlayClosingStory();
    _services->Get<Factory<ArenaEncounterCompletionHandler>>().Create()->HandleEncounterCompletion(summary);
}

// A story that fails must not keep the window away.
Task<> ArenaUIController::PlayClosingStory()
{
    const auto* level = _services->Find<const Data::LevelSetupData>();
    const std::string nodeId = level ? Data::Text(level->DialogueOnCombatEndId()) : "";
    auto* stories = _services->Find<IStoryNodePlayer>();
    if (nodeId.empty() || !stories)
        co_return;
    const Task<> story = stories->PlayStoryNode(nodeId);
    if (co_await Outcome(story) == TaskStatus::Failed)
        Log::Exception(story.Error());
}
