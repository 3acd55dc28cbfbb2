#include "items/loadouts/PlayerItemLoadout.h"

#include "base/Log.h"
#include "items/instances/ItemInstanceFactory.h"
#include "items/loadouts/MsgData_PlayerLoadout.h"
#include "schema/commands_forms.h"
#include "schema/items_forms.h"

using Data::ItemAttributeTarget;

namespace
{
// Each item into the slot that it was saved in. `find` gives none for an item that is gone.
template <class Item, class Find>
void Fill(TypedLoadoutSlots<Item>& slots, const std::optional<std::vector<std::string>>& instanceIds, Find find,
          const char* whenExceeded = "A Gorvald has too many abilities.")
{
    for (int slot = 0; instanceIds && slot < std::ssize(*instanceIds); ++slot) {
        const std::string& id = (*instanceIds)[static_cast<std::size_t>(slot)];
        std::shared_ptr<Item> item = id.empty() ? nullptr : find(id);
        if (!item)
            continue;
        if (slot >= slots.NumSlots)
            Log::Error(whenExceeded);
        else if (!slots.TryGetWithInstanceId(item->ItemDef.InstanceId))
            slots.Set(std::move(item), slot);
        else
            Log::Warning("A saved loadout has this twice: " + id);
    }
}

template <class Item>
std::vector<std::string> InstanceIds(const TypedLoadoutSlots<Item>& slots)
{
    std::vector<std::string> ids;
    for (const std::shared_ptr<Item>& item : slots.AllEquippedItemsIncludeEmpty())
        ids.push_back(item ? item->ItemDef.InstanceId : "");
    return ids;
}

template <class Item, class Function>
auto ForEachItem(const TypedLoadoutSlots<Item>& slots, Function function)
{
    std::vector<std::invoke_result_t<Function, const IItemInstance&>> results;
    for (const std::shared_ptr<Item>& item : slots.AllEquippedItems())
        results.push_back(function(*item));
    return results;
}

bool IsAny(const ItemAttributeInstance&)
{
    return true;
}
} // namespace

PlayerItemLoadout::PlayerItemLoadout(const Data::SavedLoadoutDataT& saved, const IOwnedItems& owned,
                                     const ItemInstanceFactory& factory)
{
    if (saved.GorvaldId && !saved.GorvaldId->empty())
        SetGorvald(owned.TryGetGorvaldInstance(*saved.GorvaldId), factory);
    Fill(
        Slugs, saved.UnitIds, [&](const std::string& id) { return owned.TryGetSlugInstance(id); },
        "Loadout exceeded unit equip slot. Unequipping");
    Fill(
        Buildings, saved.TowerIds, [&](const std::string& id) { return owned.TryGetBuildingInstance(id); },
        "Loadout exceeded tower equip slot with index: Unequiping...");
}

void PlayerItemLoadout::SetGorvald(std::shared_ptr<GorvaldItemInstance> gorvald, const ItemInstanceFactory& factory)
{
    Gorvald = std::move(gorvald);
    GorvaldAbilities.Clear();
    if (Gorvald)
        Fill(GorvaldAbilities, Gorvald->EquippedAbilityIds,
             [&](const std::string& id) { return factory.TryCreateAbilityItemForGorvald(*Gorvald, id); });
}

bool PlayerItemLoadout::IsValid() const
{
    return Gorvald && Slugs.NumEquipped() > 0;
}

void PlayerItemLoadout::Clear()
{
    GorvaldAbilities.Clear();
    Slugs.Clear();
    SpecialSlugs.Clear();
    Buildings.Clear();
}

// Buildings and special slugs neither give nor take.
std::vector<std::shared_ptr<IItemInstance>> PlayerItemLoadout::Givers() const
{
    std::vector<std::shared_ptr<IItemInstance>> givers;
    std::ranges::copy(Slugs.AllEquippedItems(), std::back_inserter(givers));
    std::ranges::copy(GorvaldAbilities.AllEquippedItems(), std::back_inserter(givers));
    if (Gorvald)
        givers.push_back(Gorvald);
    return givers;
}

ItemAttributes PlayerItemLoadout::GetMatchingAttribs(const AttributeMatch& match) const
{
    return GetMatchingAttribs(Givers(), match);
}
ItemAttributes PlayerItemLoadout::GetMatchingAttribs(const std::vector<std::shared_ptr<IItemInstance>>& items,
                                                     const AttributeMatch& match)
{
    ItemAttributes matching;
    for (const auto& item : items)
        std::ranges::copy(GetMatchingAttribs(item->ItemDef.CombinedAttributes(), match), std::back_inserter(matching));
    return matching;
}
ItemAttributes PlayerItemLoadout::GetMatchingAttribs(const ItemAttributes& attributes, const AttributeMatch& match)
{
    ItemAttributes matching;
    std::ranges::copy_if(attributes, std::back_inserter(matching), match);
    return matching;
}

void PlayerItemLoadout::RecalculateLinkedStats()
{
    using ItemAttributeHelper::ApplyStatAttributes;
    const ItemAttributes pool = GetMatchingAttribs(IsAny);
    if (Gorvald) {
        Gorvald->LinkedStats.ResetToDistilled(Gorvald->SelfStats);
        ApplyStatAttributes(pool, {ItemAttributeTarget::All, ItemAttributeTarget::AllGorvalds}, Gorvald->LinkedStats);
        for (const auto& ability : GorvaldAbilities.AllEquippedItems())
            ApplyStatAttributes(ability->ItemDef.CombinedAttributes(), {ItemAttributeTarget::Parent},
                                Gorvald->LinkedStats);
    }
    for (const auto& slug : Slugs.AllEquippedItems()) {
        slug->LinkedStats.ResetToDistilled(slug->SelfStats);
        ApplyStatAttributes(pool, {ItemAttributeTarget::All, ItemAttributeTarget::AllUnits}, slug->LinkedStats);
    }
    for (const auto& ability : GorvaldAbilities.AllEquippedItems()) {
        ability->LinkedStats.ResetToDistilled(ability->SelfStats);
        ApplyStatAttributes(pool, {ItemAttributeTarget::All, ItemAttributeTarget::AllGorvaldAbilities},
                            ability->LinkedStats);
        if (Gorvald)
            ApplyStatAttributes(Gorvald->ItemDef.CombinedAttributes(), {ItemAttributeTarget::Children},
                                ability->LinkedStats);
    }
}

int PlayerItemLoadout::MagicFind() const
{
    int sum = 0;
    for (const ItemAttributeInstance& attribute : GetMatchingAttribs(
             [](const ItemAttributeInstance& candidate) { return candidate.Stat == Data::StatType::MagicFind; }))
        sum += attribute.Value;
    return sum;
}

QvSim::SimPlayerLoadout PlayerItemLoadout::CreateSimLoadout()
{
    RecalculateLinkedStats();
    QvSim::SimPlayerLoadout loadout;
    loadout.Gorvald = Gorvald;
    for (const auto& ability : GorvaldAbilities.AllEquippedItems())
        loadout.Abilities.Add(ability);
    for (const auto& slug : Slugs.AllEquippedItems())
        loadout.Slugs.Add(slug);
    for (const auto& slug : SpecialSlugs.AllEquippedItems())
        loadout.SpecialSlugs.Add(slug);
    for (const auto& building : Buildings.AllEquippedItems())
        loadout.Buildings.Add(building);
    return loadout;
}

Data::SavedLoadoutDataT PlayerItemLoadout::CreateSavedLoadout() const
{
    return {.GorvaldId = Gorvald ? Gorvald->ItemDef.InstanceId : "",
            .GorvaldAbilityIds = InstanceIds(GorvaldAbilities),
            .UnitIds = InstanceIds(Slugs),
            .TowerIds = InstanceIds(Buildings)};
}

Data::MPPlayerLoadoutDataT PlayerItemLoadout::CreateMPPlayerLoadout(int playerLevel) const
{
    const auto store = [](const IItemInstance& item) { return item.ItemDef.ToItemInstanceData(); };
    return {.PlayerLevel = playerLevel,
            .Gorvald = store(*Gorvald),
            .Slugs = ForEachItem(Slugs, store),
            .Abilities = ForEachItem(GorvaldAbilities, store),
            .Buildings = ForEachItem(Buildings, store)};
}

MsgData_PlayerLoadout PlayerItemLoadout::CreatePlayerLoadoutMessageData(int playerLevel) const
{
    const auto tell = MsgData_ItemInstance::FromItemInstance;
    return {.PlayerLevel = playerLevel,
            .Gorvald = tell(*Gorvald),
            .Slugs = ForEachItem(Slugs, tell),
            .Abilities = ForEachItem(GorvaldAbilities, tell),
            .Buildings = ForEachItem(Buildings, tell)};
}
