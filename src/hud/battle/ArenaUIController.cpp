#include "hud/battle/ArenaUIController.h"

#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/commands/ArenaOfflineSimClient.h"
#include "base/Log.h"
#include "data/Record.h"
#include "encounters/ArenaEncounterCompletionHandler.h"
#include "encounters/IStoryNodePlayer.h"
#include "engine/container/Factory.h"
#include "engine/input/Keyboard.h"
#include "engine/input/Screen.h"
#include "engine/loop/Engine.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/battle/IStoryScriptService.h"
#include "hud/menus/ArenaWorldMenus.h"
#include "hud/plates/HudHint.h"
#include "look/Build.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIStackableModal.h"
#include "profile/LocalProfile.h"
#include "reactive/FrameWaits.h"
#include "schema/design_generated.h"

static constexpr int MillisecondsToCheer = 900; // before somebody speaks

void ArenaUIController::Inject(Container& services)
{
    _services = &services;
    _keyboard = &services.Get<Keyboard>();
}

void ArenaUIController::BeginBattle(Task<ArenaCompletionResult>)
{
    Hud->BeginBattle();
    _calls = CancelSource({Token()});
    const auto& battle = _services->Get<IReadOnlyArenaObservables>();
    const auto clearTheView = [this](bool isOver) { // of the nexus that falls
        if (!isOver)
            return;
        _calls.Cancel();
        _callForLater.clear();
        Menus->Hide();
        _services->Get<ModalUI>().RemoveAllModals(); // such as the card of an item
        if (PauseMenu->IsActive())
            PauseMenu->Continue(); // a match goes on below it
        Hud->Object().SetActive(false);
    };
    battle.IsGameOver().Subscribe(clearTheView).AddTo(*this);
    battle.GameOverAndEndSequenceFinished().Subscribe([this](const GameSummary&) { _fall.TryComplete(); }).AddTo(*this);
    battle.GameOverOutcome().Subscribe([this](const GameOverOutcome& outcome) { RecordBattle(outcome); }).AddTo(*this);
    _services->Get<ReactiveProperty<bool>>("menu_raised")
        .Subscribe([this](bool isOpen) { LetMenusInterrupt(isOpen); })
        .AddTo(*this);
    PauseWhenPutAway();
}

// A call lies over the menus: whoever chooses there must see the cards. It is told in a line beside them, and once more
// when they are closed.
void ArenaUIController::LetMenusInterrupt(bool isMenuOpen)
{
    if (isMenuOpen) {
        const bool isCutShort = !_call.HasEnded();
        _calls.Cancel();
        _calls = CancelSource({Token()});
        if (isCutShort)
            TellInShort(_lastCall);
    } else if (const std::string call = std::exchange(_callForLater, ""); !call.empty()) {
        PlayDialogue(call);
    }
}

// A battle on this device alone waits for a player who was called away.
void ArenaUIController::PauseWhenPutAway()
{
    if (!_services->Find<ArenaOfflineSimClient>())
        return;
    _services->Get<Screen>()
        .OnPause
        .Subscribe([this](bool isAway) {
            if (isAway && !PauseMenu->IsActive())
                PressedPause();
        })
        .AddTo(*this);
    _services->Get<IReadOnlyArenaObservables>()
        .IsSimPaused()
        .Subscribe([this](bool isPaused) {
            _rest.Dispose();
            if (isPaused)
                _rest = _services->Get<Engine>().RequestRest()->AsDisposable().AddTo(*this);
        })
        .AddTo(*this);
}

void ArenaUIController::PlayDialogue(const std::string& storyScript)
{
    if (storyScript.empty())
        return Log::Warning("dialogue is empty");
    PlaySound(Object(), "notice");
    if (_services->Get<ReactiveProperty<bool>>("menu_raised").Value())
        return TellInShort(storyScript);
    Log::Information("Playing: " + storyScript);
    if (auto* stories = _services->Find<IStoryScriptService>()) {
        _lastCall = storyScript;
        _call = stories->PlayCombatScript(storyScript, _calls.Token());
        _services->Get<HudHint>().MakeRoomDuring(_call);
        _call.Forget();
    }
}

void ArenaUIController::TellInShort(const std::string& storyScript)
{
    _callForLater = storyScript;
    if (const auto* stories = _services->Find<IStoryScriptService>())
        _services->Get<HudHint>().Show(stories->WordsOf(storyScript));
}

void ArenaUIController::Update()
{
    if (!_keyboard->WentDown(Key::Escape) || UIStackableModal::IsAnyOpen())
        return;
    auto& windows = _services->Get<ModalUI>();
    const bool isFighting = !PauseMenu->IsActive() && !_services->Get<IReadOnlyArenaObservables>().IsGameOver().Value();
    if (isFighting && windows.ModalCount() > 0)
        windows.RemoveTopModal();
    else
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

// At once: whoever sees the enemy's nexus fall may close the game, and a phone may end it in mid-story.
void ArenaUIController::RecordBattle(const GameOverOutcome& outcome)
{
    const GameSummary summary{outcome, _services->Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat()};
    _services->Get<Factory<ArenaEncounterCompletionHandler>>().Create()->HandleEncounterCompletion(
        summary, PlayEnding(outcome.LocalPlayerVictorious()));
}

Task<> ArenaUIController::PlayEnding(bool isWon)
{
    co_await Wait(_fall.Task(), Token());
    Menus->Hide();
    if (isWon)
        co_await PlayClosingStory();
}

// Told at the first victory. A story that fails must not keep the window away.
Task<> ArenaUIController::PlayClosingStory()
{
    const auto* level = _services->Find<const Data::LevelSetupData>();
    const std::string nodeId = level ? Data::Text(level->DialogueOnCombatEndId()) : "";
    auto* stories = _services->Find<IStoryNodePlayer>();
    if (nodeId.empty() || !stories || _services->Get<ILocalProfile>().HasCompletedNodeId(nodeId))
        co_return;
    const CancelToken battleLeft = Token();
    co_await _services->Get<FrameWaits>().Delay(MillisecondsToCheer, DelayClock::Unscaled, battleLeft);
    const Task<> story = stories->PlayStoryNode(nodeId, battleLeft);
    if (co_await Outcome(story) == TaskStatus::Failed)
        Log::Exception(story.Error());
    battleLeft.ThrowIfCancelled();
}
