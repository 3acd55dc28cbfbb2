#include "hud/ArenaHud.h"

#include "engine/container/Binding.h"
#include "engine/framework/SafeAreaController.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Build.h"
#include "engine/ui/ScreenCanvas.h"
#include "hud/alerts/ArenaUIAlertManager.h"
#include "hud/battle/ArenaUIController.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/developer/DebugArenaUIHUD.h"
#include "hud/developer/DebugArenaUIPauseMenu.h"
#include "hud/feedback/ArenaGorvaldMarkers.h"
#include "hud/feedback/TextFeedbackManager.h"
#include "hud/hints/FirstSteps.h"
#include "hud/hints/HudHint.h"
#include "hud/menus/ArenaWorldMenus.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"

static bool IsForDevelopers(Container& arena)
{
    const bool* isForDevelopers = arena.Find<const bool>("developer");
    return isForDevelopers && *isForDevelopers;
}

// What stands around the field, from the lowest layer up.
static void BuildCanvas(SceneObject& canvas, Container& arena)
{
    canvas.Add<ScreenCanvas>();
    SceneObject& safe = canvas.AddChild("Safe"); // beside cameras and round corners
    safe.Rect()->Fill();
    canvas.Add<SafeAreaController>().SafeAreaList = {safe.Rect()};

    auto& controller = canvas.Add<ArenaUIController>();
    ArenaUIHUD& hud = AddArenaUIHUD(safe, [&controller] { controller.PressedPause(); });
    SceneObject& alertZone = hud.Object().AddChild("Alerts");
    alertZone.Rect()->Fill(100, 0, 140, 96); // free of chips and cards
    HudHint& hint = AddHudHint(hud.Object());
    hud.Object().Add<FirstSteps>();
    ArenaWorldMenus& menus = AddArenaWorldMenus(safe);
    ArenaUIPauseMenu& pauseMenu = AddArenaUIPauseMenu(safe);
    if (IsForDevelopers(arena)) {
        AddDebugArenaUIPauseMenu(pauseMenu);
        AddDebugArenaUIHUD(hud.Object());
    }
    controller.Hud = &hud;
    controller.Menus = &menus;
    controller.PauseMenu = &pauseMenu;

    arena.Bind<ArenaUIController, IArenaHud>().Instance(controller);
    arena.Bind<ArenaUIHUD, IFieldCover>().Instance(hud);
    arena.Bind<ArenaUIAlertManager, IArenaAlerts>().Instance(alertZone.Add<ArenaUIAlertManager>());
    arena.Bind<HudHint>().Instance(hint);
    arena.Bind<ArenaWorldMenus, IArenaMenus>().Instance(menus);
    arena.Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
}

void AddArenaHud(Scene& scene)
{
    Container& arena = scene.Services();
    arena.Bind<ModalUI>().Single();
    scene.AddObject("HUD", [&arena](SceneObject& canvas) { BuildCanvas(canvas, arena); });

    // In the world, over what they tell of.
    arena.Bind<ArenaGorvaldMarkers>().OnNewObject("GorvaldMarkers").Eager();
    arena.Bind<TextFeedbackManager, ITextFeedback>().OnNewObject("Texts");
}
