#include "menus/islands/UIAvailableUnitNotification.h"

#include "cards/ItemTile.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"
#include "look/windows/UIWindow.h"
#include "profile/LoadoutManager.h"

Task<AvailableUnitChoice> AskAboutAvailableUnit(const SceneObject& near)
{
    UIWindow& window = OpenWindow(near, "AvailableUnit", "Room for one more", {760, 400});
    SceneObject& object = window.Object();
    object.Rect()->Place(Anchor::LowerRight, {-44, Look::Margin}, {760, 400}); // its way out stands over the corner
    const auto slug = near.Services().Get<LoadoutManager>().FindUnitForOpenSlot();
    Text& words = AddWords(object, "Words", (slug ? slug->ItemDef.ItemName : "A slug") + " could join your team!", 30);
    words.Shrinks = false;
    words.Rect().Fill(slug ? 290 : 48, 40, 130, 60);
    if (slug) {
        AddRays(object, 250).SetAnchor(Anchor::Left).SetAnchoredPosition({153, 42});
        AddItemTile(object, "Slug", {150, 150}, slug->ItemDef).Rect().Place(Anchor::Left, {78, 42}, {150, 150});
    }

    const auto choice = std::make_shared<AvailableUnitChoice>();
    const auto addChoice = [&](Label label, Plate plate, Vector2 corner, float width, AvailableUnitChoice chosen) {
        const std::string name = label.Words;
        Button& button = AddButton(object, name, plate, std::move(label), [&window, choice, chosen] {
            *choice = chosen;
            window.Dismiss();
        });
        button.Rect().Place(corner, {corner.X > 0 ? -28.0f : 28.0f, 28}, {width, 92});
    };
    addChoice("Continue", Plate::Paper, Anchor::LowerLeft, 276, AvailableUnitChoice::Continue);
    // Where "Play" was pressed.
    addChoice({"Loadout", "Pictures/hud/kind_gorvald"}, Plate::Green, Anchor::LowerRight, 412,
              AvailableUnitChoice::Loadout);

    const TaskSource<AvailableUnitChoice> answer;
    window.OnDismissed.Subscribe([answer, choice] { answer.TryComplete(*choice); });
    return answer.Task();
}
