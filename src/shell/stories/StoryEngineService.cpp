/*
 * Plays story scripts step by step on one of two printers, the dialogue or the popup over a
 * battle. Play hangs each new story behind the last one of its kind, and PlayNow waits for that
 * one, reads the script, opens the printer and performs the steps in turn. The two kinds have
 * separate queues, so a dialogue and a popup can run at once; they share only the scripts already
 * read.
 */
#include "shell/stories/StoryEngineService.h"

#include "base/Log.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "shell/stories/UICombatPopup.h"
#include "shell/stories/UIStoryDialogue.h"

#include <stdexcept>

namespace
{
// What returnToGame does at the end of each script: everybody leaves the screen, and the game hears of it. From a story
// that ends otherwise it hears nothing, but the screen is left all the same.
template <class Printer>
class ReturnToGameCommand
{
public:
    ReturnToGameCommand(Printer& printer, const StoryEngineService& story) : _printer(printer), _story(story) {}
    ReturnToGameCommand(const ReturnToGameCommand&) = delete;
    // Runs on failure and cancellation too. After Execute it is the second End in a row, so a
    // printer's End must bear being called twice.
    ~ReturnToGameCommand() { _printer.End(); }

    void Execute() const
    {
        _printer.End();
        _story.ReceiveCommand(StoryEngineServiceCommand::ReturnToGame);
    }

private:
    Printer& _printer;
    const StoryEngineService& _story;
};
} // namespace

void StoryEngineService::Inject(Container& services)
{
    _assets = &services.Get<Assets>();
}

Task<> StoryEngineService::PlayScript(std::string script, CancelToken token)
{
    return Play(*Dialogue, _lastDialogue, std::move(script), std::move(token));
}

Task<> StoryEngineService::PlayCombatScript(std::string script, CancelToken token)
{
    return Play(*CombatPopup, _lastPopup, std::move(script), std::move(token));
}

UIRect& StoryEngineService::CombatPlate()
{
    return *CombatPopup->Plate;
}

template <class Printer>
Task<> StoryEngineService::Play(Printer& printer, Task<>& last, std::string script, CancelToken token)
{
    // The old task goes in by value before the new one takes its place, so the new story waits for
    // its predecessor and not for itself.
    last = PlayNow(printer, last, std::move(script), std::move(token));
    return last;
}

template <class Printer>
Task<> StoryEngineService::PlayNow(Printer& printer, Task<> before, std::string script, CancelToken token)
{
    const CancelSource end({token, Token()}); // whoever asked is gone, or the game is
    co_await Outcome(before);
    // The token may have been cancelled during the wait for the turn; such a story ends here,
    // before anything is shown.
    token.ThrowIfCancelled();
    // Read before Begin, so that a missing or broken script fails with the screen untouched. The
    // reference outlasts the waits below, since a map's entries stay where they are when others
    // are added.
    const Data::StoryScript& story = Read(script);

    Log::Information("starting dialog...");
    printer.Begin(script);
    const ReturnToGameCommand returnToGame(printer, *this);
    for (const Data::StoryStep& step : Printer::Arrange(story.Steps))
        co_await printer.Perform(step, end.Token());
    returnToGame.Execute();
    Log::Information("dialog finished!");
}

const Data::StoryScript& StoryEngineService::Read(const std::string& name)
{
    // Each script is read and parsed once. One that failed is not kept, so asking again tries
    // again.
    if (const auto found = _knownScripts.find(name); found != _knownScripts.end())
        return found->second;
    const auto text = _assets->Get<std::string>("Stories/" + name);
    if (!text)
        throw std::runtime_error("There is no story '" + name + "'");
    auto script = Data::ReadStoryScript(*text);
    if (!script)
        throw std::runtime_error("Story " + name + ":" + script.Why());
    return _knownScripts[name] = std::move(*script);
}

StoryEngineService& AddStoryEngine(Scene& game)
{
    // Tested before the two screens are added, so a refused call leaves nothing behind.
    if (game.Find("Stories"))
        throw std::logic_error("The stories have their player already.");
    UIStoryDialogue& dialogue = AddUIStoryDialogue(game);
    UICombatPopup& popup = AddUICombatPopup(game);
    SceneObject& object = game.AddObject("Stories", [&](SceneObject& made) {
        auto& service = made.Add<StoryEngineService>();
        service.Dialogue = &dialogue;
        service.CombatPopup = &popup;
    });
    return *object.Get<StoryEngineService>();
}
