#pragma once
#include "engine/scene/Component.h"
#include "hud/battle/IStoryScriptService.h"

class Assets;
class UICombatPopup;
class UIStoryDialogue;
namespace Data
{
struct StoryScript;
}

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
    const UIRect& CombatPlate() const override;
    std::string WordsOf(const std::string& script) const override;

private:
    Data::StoryScript Read(const std::string& name) const;
    template <class Printer>
    Task<> Play(Printer& printer, Task<>& last, std::string script, CancelToken token);
    template <class Printer>
    Task<> PlayNow(Printer& printer, Task<> before, std::string script, CancelToken token);

    Assets* _assets = nullptr;
    Task<> _lastDialogue, _lastPopup; // of all that were asked for
};

StoryEngineService& AddStoryEngine(Scene& game);
