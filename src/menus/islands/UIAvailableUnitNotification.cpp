#include "menus/islands/UIAvailableUnitNotification.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/UIWindow.h"

void AskAboutAvailableUnit(const SceneObject& near, std::function<void()> openLoadout, std::function<void()> goOn)
{
    auto& overlays = near.Services().Get<DismissableOverlayManager>();
    UIWindow& window = AddUIWindow(overlays.Object(), "AvailableUnit", "Room for one more", {720, 380});
    SceneObject& object = window.Object();
    Text& words = AddWords(object, "Words", "A slug of yours is not in the team yet, and there is a free place.", 28);
    words.Shrinks = false;
    words.Rect().Fill(48, 48, 130, 60);
    const auto addChoice = [&](const char* name, Plate plate, Label label, Vector2 corner,
                               std::function<void()> choose) {
        Button& button = AddButton(object, name, plate, std::move(label), [&window, choose = std::move(choose)] {
            const auto chosen = choose; // the button ends with the window
            window.Dismiss();
            chosen();
        });
        button.Rect().Place(corner, {corner.X > 0 ? -28.0f : 28.0f, 28}, {316, 92});
    };
    addChoice("Loadout", Plate::Blue, {"Loadout", "Pictures/hud/kind_gorvald"}, Anchor::LowerLeft,
              std::move(openLoadout));
    addChoice("Continue", Plate::Green, {"Continue", "Pictures/hud/play"}, Anchor::LowerRight, std::move(goOn));
    overlays.RaiseOverlay(object);
    window.Show();
}
