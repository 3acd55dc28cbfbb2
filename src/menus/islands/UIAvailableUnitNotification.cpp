#include "menus/islands/UIAvailableUnitNotification.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/UIWindow.h"

Task<AvailableUnitChoice> AskAboutAvailableUnit(const SceneObject& near, const CancelToken& noBattle)
{
    auto& overlays = near.Services().Get<DismissableOverlayManager>();
    UIWindow& window = AddUIWindow(overlays.Object(), "AvailableUnit", "Room for one more", {720, 380});
    SceneObject& object = window.Object();
    Text& words = AddWords(object, "Words", "A slug of yours is not in the team yet, and there is a free place.", 28);
    words.Shrinks = false;
    words.Rect().Fill(48, 48, 130, 60);

    const auto choice = std::make_shared<AvailableUnitChoice>();
    const auto addChoice = [&](Label label, Plate plate, Vector2 corner, AvailableUnitChoice chosen) {
        const std::string name = label.Words;
        Button& button = AddButton(object, name, plate, std::move(label), [&window, choice, chosen] {
            *choice = chosen;
            window.Dismiss();
        });
        button.Rect().Place(corner, {corner.X > 0 ? -28.0f : 28.0f, 28}, {316, 92});
    };
    addChoice({"Loadout", "Pictures/hud/kind_gorvald"}, Plate::Blue, Anchor::LowerLeft, AvailableUnitChoice::Loadout);
    addChoice({"Continue", "Pictures/hud/play"}, Plate::Green, Anchor::LowerRight, AvailableUnitChoice::Continue);

    const TaskSource<AvailableUnitChoice> answer;
    window.OnDismissed.Subscribe([answer, choice] { answer.TryComplete(*choice); });
    overlays.RaiseOverlay(object);
    window.Show();
    noBattle.OnCancel([&window] { window.Dismiss(); }).AddTo(answer.Task());
    return answer.Task();
}
