#include "hud/battle/ArenaUIPauseMenu.h"

#include "arena/battle/ArenaObservables.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "hud/parts/HudParts.h"
#include "hud/windows/UIDismissableOverlayMarker.h"
#include "hud/windows/UIWindow.h"

void ArenaUIPauseMenu::Inject(Container& services)
{
    _obs = &services.Get<ArenaObservables>();
    ButtonContinue->OnPress.Subscribe([this] { Continue(); });
    ButtonForfeit->OnPress.Subscribe([this] { Forfeit(); });
}

void ArenaUIPauseMenu::Show()
{
    Object().SetActive(true);
    DismissMarker->RaiseOverlay();
}

void ArenaUIPauseMenu::Continue()
{
    Window->Dismiss();
}

void ArenaUIPauseMenu::Forfeit()
{
    DismissMarker->DismissOverlay();
    _obs->TryEndGame({LocalGameOverReasonType::Forfeit});
}

void ArenaUIPauseMenu::OnEnable()
{
    _obs->SetPauseMenuRaised(true);
}

void ArenaUIPauseMenu::OnDisable()
{
    _obs->SetPauseMenuRaised(false);
}

ArenaUIPauseMenu& AddArenaUIPauseMenu(SceneObject& canvas)
{
    UIWindow& window = AddUIWindow(canvas, "PauseMenu", "Pause", {520, 360}, false);
    SceneObject& object = window.Object();
    Button& carryOn = AddWordButton(object, "Continue", "button", "Continue", "Pictures/hud/play", {});
    carryOn.Rect().Place(Anchor::Upper, {0, -72}, {380, 104});
    Button& giveUp = AddWordButton(object, "Forfeit", "button_red", "Give up", "Pictures/hud/flag", {});
    giveUp.Rect().Place(Anchor::Lower, {0, 40}, {380, 104});

    object.AddWith<ArenaUIPauseMenu>([&](ArenaUIPauseMenu& menu) {
        menu.ButtonContinue = &carryOn;
        menu.ButtonForfeit = &giveUp;
        menu.Window = &window;
        menu.DismissMarker = &object.AddWith<UIDismissableOverlayMarker>(
            [](UIDismissableOverlayMarker& marker) { marker.DestroyOnDismiss = false; });
    });
    object.SetActive(false);
    return *object.Get<ArenaUIPauseMenu>();
}
