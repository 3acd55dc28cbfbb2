#include "hud/ArenaHud.h"

#include "base/Preferences.h"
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
#include "hud/menus/ArenaWorldMenus.h"
#include "hud/parts/FirstSteps.h"
#include "hud/parts/HudHint.h"
#include "hud/windows/DismissableOverlayManager.h"
#include "hud/windows/ModalUI.h"

void AddArenaHud(Scene& scene)
{
    Container& arena = scene.Services();
    arena.Bind<ModalUI>().Single();
    scene.AddObject("HUD", [&arena](SceneObject& canvas) {
        canvas.Add<ScreenCanvas>();
        SceneObject& safe = canvas.AddChild("Safe");
        safe.Rect()->Fill();
        canvas.Add<SafeAreaController>().SafeAreaList = {safe.Rect()};

        auto& controller = canvas.Add<ArenaUIController>();
        controller.Hud = &AddArenaUIHUD(safe, [&controller] { controller.PressedPause(); });
        SceneObject& alertZone = controller.Hud->Object().AddChild("Alerts");
        alertZone.Rect()->Fill(0, 0, 140, 96); // free of chips and cards
        arena.Bind<ArenaUIAlertManager, IArenaAlerts>().Instance(alertZone.Add<ArenaUIAlertManager>());
        arena.Bind<HudHint>().Instance(AddHudHint(controller.Hud->Object()));
        controller.Menu = AddArenaUIMenu(safe).Get<ArenaUIMenu>();
        controller.PauseMenu = &AddArenaUIPauseMenu(safe);
        const auto* preferences = arena.Find<Preferences>();
        if (preferences && preferences->GetInt("DevTools.Battle")) {
            AddDebugArenaUIPauseMenu(*controller.PauseMenu);
            AddDebugArenaUIHUD(controller.Hud->Object());
        }

        ArenaWorldMenus& menus = canvas.Add<ArenaWorldMenus>();
        menus.Menu = controller.Menu;

        arena.Bind<ArenaUIController, IArenaHud>().Instance(controller);
        arena.Bind<ArenaWorldMenus, IArenaMenus>().Instance(menus);
        controller.Hud->Object().Add<FirstSteps>();
        arena.Bind<ArenaUIHUD>().Instance(*controller.Hud);
        arena.Bind<ArenaGorvaldMarkers>().OnNewObject("GorvaldMarkers").Eager();
        arena.Bind<TextFeedbackManager, ITextFeedback>().OnNewObject("Texts");
        arena.Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
    });
}
