#pragma once
#include "items/loadouts/PlayerItemLoadout.h"
#include "profile/LoadoutManager.h"

class ItemInstanceFactory;

// A place in a loadout. A Gorvald has one alone.
struct LoadoutSlot {
    LoadoutItemType Type = LoadoutItemType::Unit;
    int Index = 0;

    bool operator==(const LoadoutSlot&) const = default;
};

// What the player's hands do to a loadout. Only what really stands in it counts, wherever a list shows it.
namespace LoadoutChanges
{
using Item = std::shared_ptr<IItemInstance>;

LoadoutItemType TypeOf(Data::ItemCategoryType category);
Data::ItemCategoryType CategoryOf(LoadoutItemType type);

Item ItemIn(const PlayerItemLoadout& loadout, const LoadoutSlot& slot); // or none
std::optional<LoadoutSlot> FindItem(const PlayerItemLoadout& loadout, const IItemInstance& item);
std::optional<LoadoutSlot> FindKind(const PlayerItemLoadout& loadout, const ItemInstanceDefinition& item);

// Where an item goes when this slot is edited: in place of its own kind, so that kinds stay unique; else into the slot,
// or beside what stands there while there is room.
LoadoutSlot PlaceFor(const PlayerItemLoadout& loadout, const LoadoutSlot& edited, const ItemInstanceDefinition& item);

// The best item in the bag that plainly beats what stands in the place that it would take; or none. One of another kind
// has to be much stronger, as players have their favorites; only a Gorvald in training gives way to any real one.
Item FindStronger(const PlayerItemLoadout& loadout, const ILocalProfile& player);
// Where such a one would stand: in place of its own kind, or of the weakest one while all places are taken.
std::optional<LoadoutSlot> PlaceToRelieve(const PlayerItemLoadout& loadout, const ItemInstanceDefinition& item);
bool IsInTraining(const IItemInstance& gorvald); // as the one with whom every player begins

void Equip(PlayerItemLoadout& loadout, const LoadoutSlot& slot, const Item& item, const ItemInstanceFactory& items);
void Unequip(PlayerItemLoadout& loadout, const LoadoutSlot& slot, const ItemInstanceFactory& items);

void Save(LoadoutManager& manager); // the current loadout, after a change; all screens show it
} // namespace LoadoutChanges
