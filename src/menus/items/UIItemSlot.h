#pragma once
#include "engine/ui/UIRect.h"
#include "items/instances/ItemInstances.h"
#include "reactive/Event.h"

#include <memory>

class Button;
class ItemTile;

// A place for an item that can be pressed: a plus while it is empty.
class UIItemSlot final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Item = std::shared_ptr<IItemInstance>;

    ItemTile* Tile = nullptr;      // set by the template, like what follows
    SceneObject* Ground = nullptr; // of the ring
    SceneObject* Empty = nullptr;
    ::Button* Button = nullptr;

    Event<> OnPressed;

    const Item& SlottedItem() const { return _item; }
    void Populate(Item item);                  // or none
    void SetInteractable(bool isInteractable); // whether it can be pressed; it looks the same
    void SetInviting(bool isInviting);         // by a golden ring and by breathing

private:
    Item _item;
};

UIItemSlot& AddUIItemSlot(SceneObject& parent, std::string name, Vector2 size);
