#include "cards/UIItemContextualActionBar.h"

#include "engine/ui/Button.h"
#include "look/Build.h"

using enum ItemContextualAction;

void UIItemContextualActionBar::Configure(ItemContextualAction visible, ItemContextualAction disabled)
{
    for (const auto& [action, button] : Actions) {
        button->Object().SetActive(HasAction(visible, action));
        button->SetInteractable(!HasAction(disabled, action));
    }
}

UIItemContextualActionBar& AddContextualActionBar(SceneObject& badge)
{
    SceneObject& row = AddRow(badge, "Actions", 6);
    row.Rect()->SetAnchor(Anchor::Lower).SetPivot(Anchor::Upper).SetAnchoredPosition({0, -22});
    auto& bar = row.Add<UIItemContextualActionBar>();
    struct Offer {
        ItemContextualAction Action;
        const char* Name;
        ::Plate Plate;
        const char* Picture;
    };
    for (const Offer& offer : {Offer{Info, "Info", Plate::Blue, "Pictures/hud/help"},
                               {Equip, "Equip", Plate::Blue, "Pictures/hud/check"},
                               {Unequip, "Unequip", Plate::Paper, "Pictures/hud/close"},
                               {Sell, "Sell", Plate::Yellow, "Pictures/hud/coin"}}) {
        Button& button = AddButton(row, offer.Name, offer.Plate, {"", offer.Picture},
                                   [&bar, action = offer.Action] { bar.OnActionPressed.Publish(action); });
        button.Rect().SetSizeDelta({Look::Thumb, Look::Thumb});
        bar.Actions.push_back({offer.Action, &button});
    }
    return bar;
}
