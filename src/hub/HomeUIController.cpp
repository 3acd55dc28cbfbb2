#include "hub/HomeUIController.h"

#include "encounters/ISceneManager.h"
#include "engine/container/Container.h"
#include "hub/focus/CavernHubFocusManager.h"
#include "menus/navigation/NavPanelManager.h"
#include "reactive/Combine.h"
#include "stage/camera/ArenaCameraViewController.h"

void HomeUIController::Inject(Container& services)
{
    const auto& screens = services.Get<NavPanelManager>();
    CombineLatest(
        [this, &screens](MainMenuTab tab, const NavPanel*) {
            const NavPanel* above = screens.GetActivePanel();
            return tab == MainMenuTab::Cavern && (!above || above == Stall);
        },
        services.Get<ReadOnlyReactiveProperty<MainMenuTab>>(), screens.ActivePanel())
        .Subscribe([this, &screens](bool isSeen) {
            const auto show = [](const Handle<SceneObject>& object, bool isShown) {
                if (object)
                    object->SetActive(isShown);
            };
            show(CavernHub, isSeen);
            show(Sea, !isSeen);
            show(Tabs, screens.GetActivePanel() != Stall);
        })
        .AddTo(*this);
    services.Get<ReadOnlyReactiveProperty<MainMenuTab>>()
        .Subscribe([&focus = services.Get<CavernHubFocusManager>(),
                    &view = services.Get<ArenaCameraViewController>()](MainMenuTab tab) {
            if (tab != MainMenuTab::Cavern) // whoever is in another room looks at nothing here
                focus.EndFocus();
            else // and sees all of it again
                view.ReturnHome();
        })
        .AddTo(*this);
}
