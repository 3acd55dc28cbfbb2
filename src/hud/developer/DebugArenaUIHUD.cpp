#include "hud/developer/DebugArenaUIHUD.h"

#include "engine/ui/Build.h"
#include "engine/ui/Button.h"
#include "hud/developer/ArenaUIAIDebugPanel.h"
#include "hud/parts/HudParts.h"

void DebugArenaUIHUD::AddDebugButton(const std::string& label, std::function<void()> callback)
{
    AddWordButton(Object(), "DebugButton_" + label, "button_blue", label, "", std::move(callback))
        .Rect()
        .SetSizeDelta({120, HudLook::Thumb});
}

DebugArenaUIHUD& AddDebugArenaUIHUD(SceneObject& hud)
{
    SceneObject& column = AddColumn(hud, "Developer");
    column.Rect()->Place(Anchor::Right, {0, 0}, {120, HudLook::Thumb});
    auto& buttons = column.Add<DebugArenaUIHUD>();
    SceneObject& panel = AddArenaUIAIDebugPanel(hud);
    buttons.AddDebugButton("AI", [&panel] { panel.SetActive(!panel.IsSwitchedOn()); });
    return buttons;
}
