#include "shell/stories/StoryEngineService.h"

#include "base/Log.h"
#include "data/stories/StoryScript.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "shell/stories/UICombatPopup.h"
#include "shell/stories/UIStoryDialogue.h"

#include <stdexcept>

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

const UIRect& StoryEngineService::CombatPlate() const
{
    return CombatPopup->Plate->Rect();
}

template <class Printer>
Task<> StoryEngineService::Play(Printer& printer, Task<>& last, std::string script, CancelToken token)
{
    last = PlayNow(printer, last, std::move(script), std::move(token));
    return last;
}

template <class Printer>
Task<> StoryEngineService::PlayNow(Printer& printer, Task<> before, std::string script, CancelToken token)
{
    const CancelSource end({token, Token()}); // whoever asked is gone, or the game is
    co_await Outcome(before);
    token.ThrowIfCancelled();
    const Data::StoryScript story = Read(script);

    struct Curtain {
        explicit Curtain(Printer& shown) : _shown(shown) { _shown.Begin(); }
        ~Curtain() { _shown.End(); }
        Printer& _shown;
    } const curtain(printer);
    Log::Information("starting dialog...");
    for (const Data::StoryStep& step : story.Steps)
        co_await printer.Perform(step, end.Token());
    Log::Information("dialog finished!");
}

std::string StoryEngineService::WordsOf(const std::string& script) const
{
    std::string words;
    for (const Data::StoryStep& step : Read(script).Steps)
        if (step.Kind == Data::StoryStep::Kind::Says)
            words += (words.empty() ? "" : " ") + step.Words;
    return words;
}

Data::StoryScript StoryEngineService::Read(const std::string& name) const
{
    const auto text = _assets->Get<std::string>("Stories/" + name);
    if (!text)
        throw std::runtime_error("There is no story '" + name + "'");
    auto script = Data::ReadStoryScript(*text);
    if (!script)
        throw std::runtime_error("Story " + name + ":" + script.Why());
    return std::move(*script);
}

StoryEngineService& AddStoryEngine(Scene& game)
{
    UIStoryDialogue& dialogue = AddUIStoryDialogue(game);
    UICombatPopup& popup = AddUICombatPopup(game);
    SceneObject& object = game.AddObject("Stories", [&](SceneObject& made) {
        auto& service = made.Add<StoryEngineService>();
        service.Dialogue = &dialogue;
        service.CombatPopup = &popup;
    });
    return *object.Get<StoryEngineService>();
}
