#include "shell/scenes/MenuScene.h"

#include "encounters/ISceneManager.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScreenCanvas.h"
#include "hub/CavernHub.h"
#include "look/motion/Leisure.h"
#include "look/tooltips/ModalTooltipFactory.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"
#include "menus/home/HomeMenu.h"
#include "menus/navigation/NavPanelManager.h"
#include "profile/LoadoutManager.h"
#include "profile/ProfileNotifications.h"
#include "reactive/ReactiveProperty.h"

namespace
{
// Which tab is open; whoever has the writable one may change it.
void BindTab(Container& menu)
{
    const auto* first = menu.Find<const MainMenuTab>();
    menu.Bind<ReactiveProperty<MainMenuTab>, ReadOnlyReactiveProperty<MainMenuTab>>().Value(
        first ? *first : MainMenuTab::Cavern);
}

void BindWindows(Container& menu, SceneObject& canvas)
{
    menu.Bind<ModalUI>();
    menu.Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
    menu.Bind<ModalTooltipFactory>().Instance(canvas.Add<ModalTooltipFactory>());
}

void BindProfile(Container& menu)
{
    menu.Bind<ProfileNotifications>().Value(menu.Get<ILocalProfile>());
    menu.Bind<LoadoutManager>().From([](Container& services) {
        return std::make_unique<LoadoutManager>(services.Get<ProfileInterface>(), services.Get<ILocalProfile>(),
                                                services.Get<ItemInstanceFactory>());
    });
}

void BuildHome(Container& menu, SceneObject& canvas)
{
    menu.Bind<NavPanelManager>();
    menu.Bind<IBackNavigation>().Instance(AddHomeMenu(canvas, FillCavernRoom));
    canvas.Add<UIEscapeController>();
    canvas.Add<Leisure>();
}
} // namespace

// In this order: each may use what stands before it. A room with screens of its own joins here, with a function that
// binds its services and one that adds its objects: BindInventory(menu), BuildInventory(canvas).
void BuildMenuScene(Scene& scene)
{
    Container& menu = scene.Services();
    AddCavernHub(scene);
    scene.AddObject("Menu", [&menu](SceneObject& canvas) {
        canvas.Add<ScreenCanvas>();
        BindTab(menu);
        BindWindows(menu, canvas);
        BindProfile(menu);
        BuildHome(menu, canvas);
    });
}
