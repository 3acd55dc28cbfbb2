#include "menus/items/LoadoutChanges.h"

using Data::ItemCategoryType;

namespace
{
constexpr int SlotCount = TypedLoadoutSlots<SlugItemInstance>::NumSlots;
constexpr int LevelsAboveFavorite = 2; // from which on another Gorvald is worth a word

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

LoadoutChanges::Item LoadoutChanges::FindStronger(const PlayerItemLoadout& loadout, const ILocalProfile& player)
{
    Item best;
    for (const auto type : {LoadoutItemType::Gorvald, LoadoutItemType::Unit, LoadoutItemType::Tower})
        for (const Item& item : player.Inventory.AllItems(CategoryOf(type))) {
            const ItemInstanceDefinition& def = item->ItemDef;
            const bool isLeader = type == LoadoutItemType::Gorvald;
            const auto place = isLeader ? LoadoutSlot{type} : FindKind(loadout, def);
            const Item worn = place ? ItemIn(loadout, *place) : nullptr;
            const int levels = worn ? def.ItemLevel - worn->ItemDef.ItemLevel : 0;
            if (levels >= (isLeader ? LevelsAboveFavorite : 1) && def.ItemRarity >= worn->ItemDef.ItemRarity &&
                def.ItemLevel <= player.PlayerLevel() && (!best || ItemHelper::DefaultSortFunc(*best, *item)))
                best = item;
        }
    return best;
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
