#include "hud/developer/DebugArenaUIHUD.h"

#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "hud/developer/ArenaUIAIDebugPanel.h"
#include "hud/developer/ArenaUIDebugUnitCombatPanel.h"
#include "hud/developer/DebugNavGrid.h"
#include "look/Build.h"
#include "look/developer/FPSCounter.h"

namespace
{
constexpr float ButtonWidth = 164;
}

Button& DebugArenaUIHUD::AddDebugButton(const std::string& label, std::function<void()> callback)
{
    Button& button = AddButton(Object(), "DebugButton_" + label, Plate::Blue, label, std::move(callback));
    button.Rect().SetSizeDelta({ButtonWidth, Look::Thumb});
    Text& words = *button.Object().GetBelow<Text>(true);
    words.Style.Size = Look::SmallSize;
    words.Shrinks = false; // it may have two lines
    return button;
}

DebugArenaUIHUD& AddDebugArenaUIHUD(SceneObject& hud)
{
    SceneObject& column = AddColumn(hud, "Developer", 3);
    column.Rect()->Place(Anchor::UpperRight, {0, -98}, {ButtonWidth, Look::Thumb}); // below the pause button
    auto& buttons = column.Add<DebugArenaUIHUD>();
    auto& thoughts = AddArenaUIAIDebugPanel(hud);
    buttons.AddDebugButton("AI", [&thoughts] { thoughts.ToggleVisible(); });
    if (auto* fpsCounter = hud.Services().Find<FPSCounter>())
        buttons.AddDebugButton("FPS", [fpsCounter] { fpsCounter->ToggleVisible(); });
    Button& stop = buttons.AddDebugButton("Toggle\nAIBehaviour", {});
    stop.OnPress.Subscribe([&hud, &stop] { // red while they stand still
        const bool areThinking = ToggleAIBehaviour(hud.Services().Get<ArenaTeamManager>());
        ChangePlate(stop, areThinking ? Plate::Blue : Plate::Red);
    });
    SceneObject& fights = AddArenaUIDebugUnitCombatPanel(hud);
    buttons.AddDebugButton("UnitCombat", [&fights] { fights.SetActive(!fights.IsSwitchedOn()); });
    auto& grid = AddDebugNavGrid(hud.GetScene().AddObject("NavGrid"));
    buttons.AddDebugButton("Grid", [&grid] { grid.ToggleGrid(); });
    return buttons;
}
