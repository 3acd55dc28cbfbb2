#include "menus/items/LoadoutChanges.h"

using Data::ItemCategoryType;

namespace
{
constexpr int SlotCount = TypedLoadoutSlots<SlugItemInstance>::NumSlots;

template <class Condition>
std::optional<LoadoutSlot> Find(const PlayerItemLoadout& loadout, LoadoutItemType type, Condition condition)
{
    for (int i = 0; i < (type == LoadoutItemType::Gorvald ? 1 : SlotCount); ++i)
        if (const auto item = LoadoutChanges::ItemIn(loadout, {type, i}); condition(item))
            return LoadoutSlot{type, i};
    return {};
}
} // namespace

LoadoutItemType LoadoutChanges::TypeOf(ItemCategoryType category)
{
    return category == ItemCategoryType::Gorvald    ? LoadoutItemType::Gorvald
           : category == ItemCategoryType::Building ? LoadoutItemType::Tower
                                                    : LoadoutItemType::Unit;
}

ItemCategoryType LoadoutChanges::CategoryOf(LoadoutItemType type)
{
    return type == LoadoutItemType::Gorvald ? ItemCategoryType::Gorvald
           : type == LoadoutItemType::Tower ? ItemCategoryType::Building
                                            : ItemCategoryType::Unit;
}

LoadoutChanges::Item LoadoutChanges::ItemIn(const PlayerItemLoadout& loadout, const LoadoutSlot& slot)
{
    if (slot.Type == LoadoutItemType::Gorvald)
        return loadout.Gorvald;
    if (slot.Type == LoadoutItemType::Tower)
        return loadout.Buildings.ItemAt(slot.Index);
    return loadout.Slugs.ItemAt(slot.Index);
}

std::optional<LoadoutSlot> LoadoutChanges::FindItem(const PlayerItemLoadout& loadout, const IItemInstance& item)
{
    return Find(loadout, TypeOf(item.ItemDef.ItemCategory), [&](const Item& known) { return known.get() == &item; });
}

std::optional<LoadoutSlot> LoadoutChanges::FindKind(const PlayerItemLoadout& loadout,
                                                    const ItemInstanceDefinition& item)
{
    return Find(loadout, TypeOf(item.ItemCategory),
                [&](const Item& known) { return known && known->ItemDef.ResourceId == item.ResourceId; });
}

LoadoutSlot LoadoutChanges::PlaceFor(const PlayerItemLoadout& loadout, const LoadoutSlot& edited,
                                     const ItemInstanceDefinition& item)
{
    if (const auto sameKind = FindKind(loadout, item))
        return *sameKind;
    if (!ItemIn(loadout, edited))
        return edited;
    return Find(loadout, edited.Type, [](const Item& known) { return !known; }).value_or(edited);
}

void LoadoutChanges::Equip(PlayerItemLoadout& loadout, const LoadoutSlot& slot, const Item& item,
                           const ItemInstanceFactory& items)
{
    if (slot.Type == LoadoutItemType::Gorvald)
        loadout.SetGorvald(std::dynamic_pointer_cast<GorvaldItemInstance>(item), items);
    else if (slot.Type == LoadoutItemType::Tower)
        loadout.Buildings.Set(std::dynamic_pointer_cast<BuildingItemInstance>(item), slot.Index);
    else
        loadout.Slugs.Set(std::dynamic_pointer_cast<SlugItemInstance>(item), slot.Index);
}

void LoadoutChanges::Unequip(PlayerItemLoadout& loadout, const LoadoutSlot& slot, const ItemInstanceFactory& items)
{
    if (slot.Type == LoadoutItemType::Gorvald)
        loadout.SetGorvald(nullptr, items);
    else if (slot.Type == LoadoutItemType::Tower)
        loadout.Buildings.RemoveAt(slot.Index);
    else
        loadout.Slugs.RemoveAt(slot.Index);
}

void LoadoutChanges::Save(LoadoutManager& manager)
{
    const std::shared_ptr<PlayerItemLoadout> loadout = manager.CurrentPlayerLoadout.Value();
    loadout->RecalculateLinkedStats();
    manager.CurrentPlayerLoadout.Notify();
    manager.SaveLoadout(loadout).Forget();
}
