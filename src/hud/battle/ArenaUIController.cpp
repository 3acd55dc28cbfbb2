#include "hud/battle/ArenaUIController.h"

#include "arena/battle/ArenaObservables.h"
#include "arena/teams/ArenaTeamManager.h"
#include "base/Log.h"
#include "data/Record.h"
#include "encounters/ArenaEncounterCompletionHandler.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Factory.h"
#include "engine/input/Keyboard.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/battle/IStoryScriptService.h"
#include "hud/hints/HudHint.h"
#include "hud/menus/ArenaWorldMenus.h"
#include "look/parts/HudParts.h"
#include "look/windows/UIStackableModal.h"
#include "schema/design_generated.h"
#include "sim/players/SimTeam.h"

void ArenaUIController::Inject(Container& services)
{
    _services = &services;
    _keyboard = &services.Get<Keyboard>();
}

void ArenaUIController::BeginBattle(Task<ArenaCompletionResult>)
{
    Hud->BeginBattle();
    const auto& battle = _services->Get<IReadOnlyArenaObservables>();
    const auto clearTheView = [this](bool isOver) { // of the nexus that falls
        if (!isOver)
            return;
        Menus->Hide();
        Hud->Object().SetActive(false);
    };
    battle.IsGameOver().Subscribe(clearTheView).AddTo(*this);
    battle.GameOverAndEndSequenceFinished()
        .Subscribe([this](const GameSummary& summary) { RunGameEndSequence(summary).Forget(); })
        .AddTo(*this);
}

void ArenaUIController::PlayDialogue(const std::string& storyScript)
{
    if (storyScript.empty())
        return Log::Warning("dialogue is empty");
    PlaySound(Object(), "notice");
    Log::Information("Playing: " + storyScript);
    if (auto* stories = _services->Find<IStoryScriptService>())
        stories->PlayCombatScript(storyScript).Forget();
    else
        _services->Get<HudHint>().Show(storyScript, FindOpponentsFace()); // who only calls a line across the field
}

PicturePtr ArenaUIController::FindOpponentsFace() const
{
    const auto& teams = _services->Get<ArenaTeamManager>();
    const QvSim::SimTeam* own = teams.LocalPlayerTeam();
    const QvSim::SimTeam* enemies = own ? teams.GetFirstEnemySimTeam(own->TeamNumber) : nullptr;
    if (!enemies || enemies->CurrentPlayers.empty())
        return nullptr;
    const QvSim::SimPlayer& opponent = *enemies->CurrentPlayers.front();
    const auto& gorvald = opponent.Loadout.Gorvald;
    const Color& owner = teams.GetArenaPlayerConfig(opponent.PlayerNumber)->Colors->ColorTexture;
    return gorvald ? FindPicture(Object(), "Icons/Gorvalds/" + gorvald->ResourceId, owner) : nullptr;
}

void ArenaUIController::Update()
{
    if (_keyboard->WentDown(Key::Escape) && !UIStackableModal::IsAnyOpen())
        PressedPause();
}

void ArenaUIController::PressedPause()
{
    Menus->Hide();
    if (PauseMenu->IsActive())
        PauseMenu->Continue();
    else if (!_services->Get<IReadOnlyArenaObservables>().IsGameOver().Value())
        PauseMenu->Show();
}

Task<> ArenaUIController::RunGameEndSequence(GameSummary summary)
{
    Menus->Hide();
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
