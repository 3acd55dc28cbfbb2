#pragma once
#include <algorithm>
#include <array>
#include <memory>
#include <ranges>
#include <stdexcept>
#include <string_view>

// The four places of one kind of item in a loadout, each empty or with an item. No item stands there twice.
template <class Item>
class TypedLoadoutSlots
{
public:
    using Pointer = std::shared_ptr<Item>;
    static constexpr int NumSlots = 4;

    int NumEquipped() const { return NumSlots - static_cast<int>(std::ranges::count(_slots, nullptr)); }

    // None for an empty slot. Throws std::out_of_range beyond the last one.
    const Pointer& ItemAt(int slot) const
    {
        if (!IsSlot(slot))
            throw std::out_of_range("Invalid slot index");
        return _slots[static_cast<std::size_t>(slot)];
    }

    // Into the first empty slot. Refuses when there is none, or when the item is here already.
    bool TryAdd(Pointer item)
    {
        const auto slot = std::ranges::find(_slots, nullptr);
        if (slot == _slots.end() || TryGetWithInstanceId(item->ItemDef.InstanceId))
            return false;
        *slot = std::move(item);
        return true;
    }

    // In place of whatever stands in that slot. An item that is here already has to be removed first: else it throws.
    void Set(Pointer item, int slot)
    {
        if (TryGetWithInstanceId(item->ItemDef.InstanceId))
            throw std::logic_error("Already contains item with instance Id");
        if (!IsSlot(slot))
            throw std::out_of_range("Invalid slot index");
        _slots[static_cast<std::size_t>(slot)] = std::move(item);
    }

    void Remove(const Pointer& item)
    {
        if (item)
            std::ranges::replace(_slots, item, nullptr);
    }
    void RemoveAt(int slot)
    {
        if (IsSlot(slot))
            _slots[static_cast<std::size_t>(slot)] = nullptr;
    }
    void RemoveWithInstanceId(std::string_view instanceId) { Remove(TryGetWithInstanceId(instanceId)); }
    void Clear() { _slots = {}; }

    // The first of that kind, or none.
    Pointer TryGetWithResourceId(std::string_view resourceId) const
    {
        return Find([&](const Pointer& item) { return item->ItemDef.ResourceId == resourceId; });
    }
    Pointer TryGetWithInstanceId(std::string_view instanceId) const
    {
        return Find([&](const Pointer& item) { return item->ItemDef.InstanceId == instanceId; });
    }

    // In the order of the slots. The first leaves out empty slots, the second has none for them.
    auto AllEquippedItems() const
    {
        return _slots | std::views::filter([](const Pointer& item) { return item != nullptr; });
    }
    const std::array<Pointer, NumSlots>& AllEquippedItemsIncludeEmpty() const { return _slots; }

private:
    static bool IsSlot(int slot) { return slot >= 0 && slot < NumSlots; }

    template <class Condition>
    Pointer Find(Condition condition) const
    {
        for (const Pointer& item : _slots)
            if (item && condition(item))
                return item;
        return nullptr;
    }

    std::array<Pointer, NumSlots> _slots;
};
