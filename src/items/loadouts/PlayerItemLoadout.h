#pragma once
#include "items/instances/ItemInstances.h"
#include "items/loadouts/TypedLoadoutSlots.h"
#include "sim/players/SimPlayerLoadout.h"

#include <functional>

namespace Data
{
struct MPPlayerLoadoutDataT;
struct SavedLoadoutDataT;
} // namespace Data
class ItemInstanceFactory;
struct MsgData_PlayerLoadout;

// Finds the items that a player owns by their instance ids; gives none for an unknown one.
class IOwnedItems
{
public:
    virtual ~IOwnedItems() = default;
    virtual std::shared_ptr<SlugItemInstance> TryGetSlugInstance(std::string_view instanceId) const = 0;
    virtual std::shared_ptr<BuildingItemInstance> TryGetBuildingInstance(std::string_view instanceId) const = 0;
    virtual std::shared_ptr<GorvaldItemInstance> TryGetGorvaldInstance(std::string_view instanceId) const = 0;
};

// Items that go into battle together. It shares them with their owner, and sets their linked stats.
class PlayerItemLoadout
{
public:
    std::shared_ptr<GorvaldItemInstance> Gorvald; // may be none
    TypedLoadoutSlots<SlugItemInstance> Slugs;
    TypedLoadoutSlots<SlugItemInstance> SpecialSlugs; // for computer opponents: spawned, never trained
    TypedLoadoutSlots<BuildingItemInstance> Buildings;
    TypedLoadoutSlots<GorvaldAbilityItemInstance> GorvaldAbilities;
    int MaxUnitEquip = 4;

    PlayerItemLoadout() = default;
    // Passes over what the player no longer owns, what has no slot, and what is there already. The abilities are those
    // that the Gorvald has now.
    PlayerItemLoadout(const Data::SavedLoadoutDataT& saved, const IOwnedItems& owned,
                      const ItemInstanceFactory& factory);

    void SetGorvald(std::shared_ptr<GorvaldItemInstance> gorvald, const ItemInstanceFactory& factory); // or none
    bool IsValid() const; // has a Gorvald and a slug
    void Clear();         // the Gorvald stays

    // What the items add to each other's stats. To be called after a change of slots, before stats are shown; entering
    // a battle calls it.
    void RecalculateLinkedStats();
    int MagicFind() const; // from all items: it makes better loot

    // Attributes that match, in their order: of the loadout, as far as its items give to each other; of some items; or
    // of those given.
    using AttributeMatch = std::function<bool(const ItemAttributeInstance&)>;
    ItemAttributes GetMatchingAttribs(const AttributeMatch& match) const;
    static ItemAttributes GetMatchingAttribs(const std::vector<std::shared_ptr<IItemInstance>>& items,
                                             const AttributeMatch& match);
    static ItemAttributes GetMatchingAttribs(const ItemAttributes& attributes, const AttributeMatch& match);

    QvSim::SimPlayerLoadout CreateSimLoadout(); // without a worker
    Data::SavedLoadoutDataT CreateSavedLoadout() const;
    // These two need a Gorvald.
    Data::MPPlayerLoadoutDataT CreateMPPlayerLoadout(int playerLevel) const;
    MsgData_PlayerLoadout CreatePlayerLoadoutMessageData(int playerLevel) const;

private:
    std::vector<std::shared_ptr<IItemInstance>> Givers() const;
};
