#pragma once
#include "profile/ProfileInterface.h"

enum class LoadoutItemType : std::int32_t { Gorvald = 0, Unit = 1, Tower = 2 };

// Keeps the player's loadouts for the screens between battles. They follow the inventory: an item that was sold is in
// none of them.
class LoadoutManager
{
public:
    using Item = std::shared_ptr<IItemInstance>;
    struct ItemCollection {
        std::vector<Item> Equipped; // of slugs: by slot, none for an empty one
        std::vector<Item> Unequipped;
        Item ItemInSlot;
    };

    LoadoutManager(ProfileInterface& profileInterface, ILocalProfile& profile, const ItemInstanceFactory& items);

    // The one that is shown and used; none before the first was saved. All screens share it: whoever changes its items
    // calls Notify, and SaveLoadout.
    ReactiveProperty<std::shared_ptr<PlayerItemLoadout>> CurrentPlayerLoadout;

    Task<bool> SaveLoadout(const std::shared_ptr<PlayerItemLoadout>& loadout);
    bool HasOpenSlotAndEquippableUnitInCurrentLoadout() const;
    // The best item of a kind that it doesn't have, fit to be worn, while there is a free place for it; or none.
    Item FindForOpenSlot(LoadoutItemType type) const;
    Item FindUnitForOpenSlot() const { return FindForOpenSlot(LoadoutItemType::Unit); }
    bool IsInCurrentLoadout(const IItemInstance& item) const;
    // What the player could put into this slot, and what is in the loadout already.
    ItemCollection GetInventoryList(const PlayerItemLoadout& loadout, LoadoutItemType type, int slot) const;

private:
    void Remove(const IItemInstance& item);
    static void OfferOthersOfTheSameKind(ItemCollection& items);

    ProfileInterface& _profileInterface;
    ILocalProfile& _profile;
    ILocalInventory& _inventory;
    std::vector<std::shared_ptr<PlayerItemLoadout>> _playerLoadouts; // by their saved place
    DisposableGroup _ties;
};
