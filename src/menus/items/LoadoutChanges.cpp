#include "menus/items/LoadoutChanges.h"

using Data::ItemCategoryType;

namespace
{
constexpr int SlotCount = TypedLoadoutSlots<SlugItemInstance>::NumSlots;
constexpr int LevelsAboveFavorite = 2; // from which on one of another kind is worth a word

template <class Condition>
std::optional<LoadoutSlot> Find(const PlayerItemLoadout& loadout, LoadoutItemType type, Condition condition)
{
    for (int i = 0; i < (type == LoadoutItemType::Gorvald ? 1 : SlotCount); ++i)
        if (const auto item = LoadoutChanges::ItemIn(loadout, {type, i}); condition(item))
            return LoadoutSlot{type, i};
    return {};
}

// How many levels above another one an item has to be, to be worth a word.
int LevelsAbove(const IItemInstance& worn, const IItemInstance& item)
{
    if (item.ItemDef.ItemCategory != ItemCategoryType::Gorvald)
        return item.ItemDef.ResourceId == worn.ItemDef.ResourceId ? 1 : LevelsAboveFavorite;
    return LoadoutChanges::IsInTraining(worn) && !LoadoutChanges::IsInTraining(item) ? 0 : LevelsAboveFavorite;
}

bool IsPlainlyStronger(const IItemInstance& item, const IItemInstance& worn)
{
    return item.ItemDef.ItemLevel >= worn.ItemDef.ItemLevel + LevelsAbove(worn, item) &&
           item.ItemDef.ItemRarity >= worn.ItemDef.ItemRarity;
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
            const auto place = PlaceToRelieve(loadout, item->ItemDef);
            const Item worn = place ? ItemIn(loadout, *place) : nullptr;
            if (worn && worn != item && IsPlainlyStronger(*item, *worn) &&
                item->ItemDef.ItemLevel <= player.PlayerLevel() && (!best || ItemHelper::DefaultSortFunc(*best, *item)))
                best = item;
        }
    return best;
}

std::optional<LoadoutSlot> LoadoutChanges::PlaceToRelieve(const PlayerItemLoadout& loadout,
                                                          const ItemInstanceDefinition& item)
{
    const LoadoutItemType type = TypeOf(item.ItemCategory);
    if (type == LoadoutItemType::Gorvald)
        return LoadoutSlot{type};
    if (const auto sameKind = FindKind(loadout, item))
        return sameKind;
    LoadoutSlot weakest{type};
    for (int i = 0; i < SlotCount; ++i) {
        const Item worn = ItemIn(loadout, {type, i});
        if (!worn)
            return {};
        if (ItemHelper::DefaultSortFunc(*worn, *ItemIn(loadout, weakest)))
            weakest.Index = i;
    }
    return weakest;
}

bool LoadoutChanges::IsInTraining(const IItemInstance& gorvald)
{
    return gorvald.ItemDef.EnergyCost == 0; // the others have their price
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
