#pragma once
#include "data/stories/StoryScript.h"
#include "engine/scene/Component.h"
#include "hud/battle/IStoryScriptService.h"
#include "reactive/Event.h"

#include <map>

class Assets;
class UICombatPopup;
class UIStoryDialogue;

// What a script tells the game.
enum class StoryEngineServiceCommand { ReturnToGame };

// Plays the scripts of content/stories: as a dialogue that covers everything and waits for the player, or as lines over
// a battle that goes on. Of each kind one plays at a time, and the next ones wait for their turn.
class StoryEngineService final : public Component, public IStoryScriptService
{
public:
    UIStoryDialogue* Dialogue = nullptr; // set by the template, like the next one
    UICombatPopup* CombatPopup = nullptr;

    void Inject(Container& services) override;

    // Both end with the script's returnToGame. They fail when there is no such script; however they end, nothing of the
    // story stays on the screen.
    Task<> PlayScript(std::string script, CancelToken token = {});
    Task<> PlayCombatScript(std::string script, CancelToken token = {}) override;
    UIRect& CombatPlate() override;

    void ReceiveCommand(StoryEngineServiceCommand command) const { OnCommand.Publish(command); }
    Event<StoryEngineServiceCommand> OnCommand;

private:
    const Data::StoryScript& Read(const std::string& name);
    template <class Printer>
    Task<> Play(Printer& printer, Task<>& last, std::string script, CancelToken token);
    template <class Printer>
    Task<> PlayNow(Printer& printer, Task<> before, std::string script, CancelToken token);

    Assets* _assets = nullptr;
    Task<> _lastDialogue, _lastPopup; // of all that were asked for
    std::map<std::string, Data::StoryScript> _knownScripts;
};

StoryEngineService& AddStoryEngine(Scene& game); // once: a second one fails
