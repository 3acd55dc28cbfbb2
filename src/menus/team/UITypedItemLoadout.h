#pragma once
#include "cards/ItemTile.h"
#include "items/loadouts/TypedLoadoutSlots.h"
#include "menus/items/UIItemSlot.h"

// One kind of a loadout as a row of slots, which it keeps in step: an item goes into the next free slot, a press takes
// it off, and the others move up. A locked one only shows what it was given.
template <class TItem>
class UITypedItemLoadout final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    using Item = std::shared_ptr<TItem>;
    using Loadout = TypedLoadoutSlots<TItem>;

    struct Config {
        int NumSlots = Loadout::NumSlots;
        std::optional<std::vector<Item>> LockedItems = {}; // then there are as many slots
    };

    Vector2 SlotSize{100, 100}; // set by the template, like the next one
    std::optional<Color> Owner; // else the player

    Event<> OnLoadoutChanged;
    Event<const Item&> OnItemRemoved;
    Event<const Item&> OnPressedLockedItem;

    // Empties the loadout first, and keeps to it from then on.
    void Configure(const Config& config, Loadout& loadout)
    {
        _loadout = &loadout;
        _isLocked = config.LockedItems.has_value();
        SetSlots(_isLocked ? static_cast<int>(config.LockedItems->size()) : config.NumSlots);
        ClearLoadout();
        for (const Item& item : config.LockedItems.value_or(std::vector<Item>()))
            TryEquipItem(item);
    }

    int NumEquipped() const { return static_cast<int>(_equipped.size()); }
    bool ContainsItemWithItemTypeID(std::string_view id) const { return _loadout->TryGetWithResourceId(id) != nullptr; }

    bool TryEquipItem(const Item& item)
    {
        if (NumEquipped() == std::ssize(_slots) || !_loadout->TryAdd(item))
            return false;
        _equipped.push_back(item);
        Changed();
        return true;
    }
    void RemoveItem(const Item& item)
    {
        if (_isLocked)
            return;
        _loadout->Remove(item);
        if (std::erase(_equipped, item) == 0)
            return;
        Changed();
        OnItemRemoved.Publish(item);
    }
    void ClearLoadout()
    {
        _equipped.clear();
        _loadout->Clear();
        Changed();
    }

private:
    void SetSlots(int count)
    {
        for (UIItemSlot* slot : std::exchange(_slots, {}))
            slot->Object().Destroy();
        for (int i = 0; i < count; ++i) {
            UIItemSlot& slot = AddUIItemSlot(Object(), "Slot" + std::to_string(i + 1), SlotSize);
            if (Owner)
                slot.Tile->SetOwner(*Owner);
            slot.OnPressed.Subscribe([this, i] { Pressed(static_cast<std::size_t>(i)); });
            _slots.push_back(&slot);
        }
    }
    void Pressed(std::size_t slot)
    {
        if (slot >= _equipped.size())
            return;
        const Item item = _equipped[slot];
        if (_isLocked)
            OnPressedLockedItem.Publish(item);
        else
            RemoveItem(item);
    }
    void Changed()
    {
        for (std::size_t i = 0; i < _slots.size(); ++i)
            _slots[i]->Populate(i < _equipped.size() ? _equipped[i] : nullptr);
        OnLoadoutChanged.Publish();
    }

    Loadout* _loadout = nullptr;
    std::vector<UIItemSlot*> _slots;
    std::vector<Item> _equipped; // in the order of the slots
    bool _isLocked = false;
};

using UISlugLoadout = UITypedItemLoadout<SlugItemInstance>;
using UIAbilityLoadout = UITypedItemLoadout<GorvaldAbilityItemInstance>;
