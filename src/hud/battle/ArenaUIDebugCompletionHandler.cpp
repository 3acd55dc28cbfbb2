#include "hud/battle/ArenaUIDebugCompletionHandler.h"

#include "arena/battle/ArenaEncounterCompletionHandler.h"
#include "engine/container/Container.h"
#include "hud/battle/ArenaUIWindowGameOver.h"

namespace
{
class ArenaUIDebugCompletionHandler final : public Component
{
public:
    void Inject(Container&) override
    {
        Object().Get<ArenaEncounterCompletionHandler>()->OnEncounterCompletion.Subscribe(
            [this](const GameSummary& summary) { ShowGameOverWindow(Object().Services(), summary, {}); });
    }
};
} // namespace

Template ArenaDebugCompletionHandlerTemplate()
{
    return {"Completion", [](SceneObject& object) {
                object.Add<ArenaEncounterCompletionHandler>();
                object.Add<ArenaUIDebugCompletionHandler>();
            }};
}
