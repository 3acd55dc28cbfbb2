#include "menus/items/UIItemSlot.h"

#include "cards/ItemTile.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/motion/UIAnimators.h"

void UIItemSlot::Populate(Item item)
{
    _item = std::move(item);
    Empty->SetActive(!_item);
    Tile->Face->Object().SetActive(_item != nullptr);
    Tile->Level->Object().Parent()->SetActive(_item != nullptr);
    if (_item)
        Tile->Show(_item->ItemDef);
}

void UIItemSlot::SetInteractable(bool isInteractable)
{
    Button->SetEnabled(isInteractable);
}

void UIItemSlot::SetInviting(bool isInviting)
{
    Empty->Get<Breathing>()->SetEnabled(isInviting);
    Tile->SetChosen(isInviting);
    Ground->SetActive(isInviting);
}

UIItemSlot& AddUIItemSlot(SceneObject& parent, std::string name, Vector2 size)
{
    ItemTile& tile = AddItemTile(parent, std::move(name), size);
    Image& ground = AddPicture(tile.Object(), "Ground", PicturePtr(), {}); // a large slot is rounder than its ring
    ground.KeepsAspect = false;
    ground.Tint = Look::Gold;
    ground.Radius = 14;
    ground.Rect().Fill();
    ground.Object().SetActive(false);
    Image& empty = AddPicture(tile.Object(), "Empty", "Pictures/panels/slot_empty", {});
    empty.Rect().Fill();
    empty.TakesHits = true;
    empty.Object().Add<Breathing>();
    UIItemSlot& slot = tile.Object().Add<UIItemSlot>();
    slot.Tile = &tile;
    slot.Ground = &ground.Object();
    slot.Empty = &empty.Object();
    slot.Button = &tile.MakeButton([&slot] { slot.OnPressed.Publish(); });
    slot.Populate(nullptr);
    return slot;
}
