#include "hud/developer/DebugArenaUIHUD.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hud/developer/ArenaUIAIDebugPanel.h"
#include "hud/developer/ArenaUIDebugUnitCombatPanel.h"
#include "look/developer/FPSCounter.h"
#include "look/Build.h"

namespace
{
constexpr float ButtonWidth = 150;
}

void DebugArenaUIHUD::AddDebugButton(const std::string& label, std::function<void()> callback)
{
    Button& button = AddButton(Object(), "DebugButton_" + label, Plate::Blue, label, std::move(callback));
    button.Rect().SetSizeDelta({ButtonWidth, Look::Thumb});
    Text& words = *button.Object().GetBelow<Text>(true);
    words.Style.Size = 17;
    words.Shrinks = false; // it may have two lines
}

DebugArenaUIHUD& AddDebugArenaUIHUD(SceneObject& hud)
{
    SceneObject& column = AddColumn(hud, "Developer");
    column.Rect()->Place(Anchor::Right, {0, 0}, {ButtonWidth, Look::Thumb});
    auto& buttons = column.Add<DebugArenaUIHUD>();
    const auto toggle = [](SceneObject& panel) { return [&panel] { panel.SetActive(!panel.IsSwitchedOn()); }; };
    buttons.AddDebugButton("AI", toggle(AddArenaUIAIDebugPanel(hud)));
    if (auto* fpsCounter = hud.Services().Find<FPSCounter>())
        buttons.AddDebugButton("FPS", [fpsCounter] { fpsCounter->ToggleVisible(); });
    buttons.AddDebugButton("Toggle\nAIBehaviour",
                           [&hud] { ToggleAIBehaviour(hud.Services().Get<ArenaTeamManager>()); });
    buttons.AddDebugButton("UnitCombat", toggle(AddArenaUIDebugUnitCombatPanel(hud)));
    return buttons;
}
