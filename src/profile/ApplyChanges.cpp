#include "profile/ApplyChanges.h"

#include "data/forms/IdList.h"
#include "items/instances/ItemInstanceFactory.h"
#include "profile/IProfileAnalytics.h"
#include "profile/LocalProfile.h"
#include "schema/save_forms.h"

#include <limits>

using Data::ItemCategoryType;
using enum CurrencyType;

namespace
{
constexpr int CrownsInAChest = 5;

// Balances stay at their bounds rather than turn over.
int Sum(int a, int b)
{
    using Bounds = std::numeric_limits<int>;
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{a} + b, Bounds::min(), Bounds::max()));
}

template <class T>
T& Made(std::optional<T>& part)
{
    return part ? *part : part.emplace();
}

std::string IdOf(const std::optional<std::string>& id)
{
    return id.value_or("");
}

class ChangeWriter
{
public:
    explicit ChangeWriter(const ProfileParts& parts)
        : _save(parts.Save), _profile(parts.Profile), _items(parts.Items), _analytics(parts.Analytics)
    {
    }

    void Apply(const Profile::XBasicCurrencySpentT& spent)
    {
        SetBalance(Basic, Sum(_save.BasicCurrency, -spent.Amount));
        _analytics.ReportSpentCurrency(Basic, spent.Amount);
    }
    void Apply(const Profile::XPremiumCurrencySpentT& spent)
    {
        SetBalance(Premium, Sum(_save.PremiumCurrency, -spent.Amount));
        _analytics.ReportSpentCurrency(Premium, spent.Amount);
    }
    void Apply(const Profile::XBasicCurrencyReceivedT& received)
    {
        SetBalance(Basic, Sum(_save.BasicCurrency, received.Amount));
        _analytics.ReportLootCurrency(Basic, received.Amount);
    }
    void Apply(const Profile::XPremiumCurrencyReceivedT& received)
    {
        SetBalance(Premium, Sum(_save.PremiumCurrency, received.Amount));
        _analytics.ReportLootCurrency(Premium, received.Amount);
    }

    void Apply(const Profile::XUnitEquippedT& equipped)
    {
        for (Data::ItemInstanceDataT& building : *ItemsOf(ItemCategoryType::Building))
            if (building.InstanceId == equipped.BuildingInstanceId)
                Made(building.ChildrenIds).push_back(IdOf(equipped.UnitInstanceId));
        _profile.Inventory.EquipSlugIntoBuilding(IdOf(equipped.UnitInstanceId), IdOf(equipped.BuildingInstanceId));
    }
    void Apply(const Profile::XUnitRemovedT& removed)
    {
        for (Data::ItemInstanceDataT& building : *ItemsOf(ItemCategoryType::Building))
            if (building.InstanceId == removed.BuildingInstanceId)
                Data::RemoveFirst(Made(building.ChildrenIds), IdOf(removed.UnitInstanceId));
        _profile.Inventory.RemoveSlugFromBuilding(IdOf(removed.UnitInstanceId), IdOf(removed.BuildingInstanceId));
    }
    void Apply(const Data::ItemInstanceDataT& received)
    {
        if (std::vector<Data::ItemInstanceDataT>* items = ItemsOf(received.Category)) {
            items->push_back(received);
            ShowItem(items->back(), _profile.Inventory, _items);
        }
        _analytics.ReportLootItem(received);
    }
    void Apply(const Data::ItemInstanceReferenceDataT& deleted)
    {
        std::vector<Data::ItemInstanceDataT>* items = ItemsOf(deleted.Category);
        if (!items)
            return;
        const auto found = std::ranges::find(*items, deleted.InstanceId, &Data::ItemInstanceDataT::InstanceId);
        if (found != items->end())
            items->erase(found);
        if (deleted.Category == ItemCategoryType::Unit)
            for (Data::ItemInstanceDataT& building : *ItemsOf(ItemCategoryType::Building))
                Data::RemoveFirst(Made(building.ChildrenIds), IdOf(deleted.InstanceId));
        _profile.Inventory.DeleteItem(deleted.Category, IdOf(deleted.InstanceId));
    }

    void Apply(const Profile::XPlayerXPReceivedT& gain)
    {
        _save.PlayerXP = gain.NewXPTotal;
        _profile.ReceivePlayerXP(gain.XpReceived, gain.NewXPTotal);
        if (gain.NewLevel < 1 || _profile.PlayerLevel() >= LocalProfile::MaxLevel)
            return;
        _save.PlayerLevel = gain.NewLevel;
        _profile.SetPlayerLevel(gain.NewLevel);
        _analytics.ReportPlayerLevelUp(gain.NewLevel);
    }

    void Apply(const Profile::XWorldCavernUnlockedT& unlocked)
    {
        const std::string id = IdOf(unlocked.CavernId);
        if (!Data::Contains(_save.UnlockedCavernIds, id)) {
            Data::AddOnce(_save.UnlockedCavernIds, id);
            Data::AddOnce(_save.UnvisitedCavernIds, id);
            _profile.SetCavernUnvisited(id);
        }
        _profile.UnlockWorldCavern(id);
        _analytics.ReportUnlockCavern(id);
    }
    void Apply(const Profile::XWorldIslandUnlockedT& unlocked)
    {
        const std::string id = IdOf(unlocked.IslandId);
        if (!Data::Contains(_save.UnlockedIslandIds, id)) {
            Data::AddOnce(_save.UnlockedIslandIds, id);
            Data::AddOnce(_save.UnvisitedIslandIds, id);
        }
        _profile.UnlockIsland(id);
        _analytics.ReportUnlockIsland(id);
    }
    void Apply(const Profile::XWorldZoneUnlockedT& unlocked)
    {
        Data::AddOnce(_save.UnlockedZoneIds, IdOf(unlocked.ZoneId));
        _profile.UnlockWorldZone(IdOf(unlocked.ZoneId));
    }
    // A locked zone has to be won again.
    void Apply(const Profile::XWorldZoneLockedT& locked)
    {
        Data::Remove(_save.UnlockedZoneIds, IdOf(locked.ZoneId));
        _profile.LockWorldZone(IdOf(locked.ZoneId));
        Apply(Profile::XNodeResetT{locked.ZoneId});
    }
    void Apply(const Profile::XNodeCompletedT& completed)
    {
        Data::AddOnce(_save.CompletedNodeIds, IdOf(completed.NodeId));
        _profile.SetNodeIdCompleted(IdOf(completed.NodeId));
    }
    void Apply(const Profile::XNodeResetT& reset)
    {
        Data::Remove(_save.CompletedNodeIds, IdOf(reset.NodeId));
        _profile.ResetNode(IdOf(reset.NodeId));
    }

    void Apply(const Profile::XWorldCavernGrindIncrementedT& won)
    {
        _profile.SetCavernGrindCount(IdOf(won.CavernId), ++Cavern(won.CavernId).GrindCount);
    }
    void Apply(const Profile::XWorldCavernGrindResetedT& reset)
    {
        _profile.SetCavernGrindCount(IdOf(reset.CavernId), Cavern(reset.CavernId).GrindCount = 0);
    }
    void Apply(const Profile::XWorldCavernBossIncrementedT& won)
    {
        _profile.SetCavernBossCount(IdOf(won.CavernId), ++Cavern(won.CavernId).BossCount);
    }
    void Apply(const Profile::XWorldZoneIncrementedT& won)
    {
        _profile.SetZoneGrindCount(IdOf(won.ZoneId), ++Zone(won.ZoneId).GrindCount);
    }

    void Apply(const Profile::XTutorialRewardQueueIncrementedT&)
    {
        _profile.SetTutorialRewardQueue(++_save.TutorialRewardIndex);
    }
    void Apply(const Profile::XChestProgressMultiplayerIncrementedT& won)
    {
        Data::CrownChestProgressDataT& chest = Chest();
        ++chest.Count;
        chest.MagicFind = Sum(chest.MagicFind, won.MagicFind);
        _profile.SetCrownChestProgressMultiplayer(chest);
    }
    void Apply(const Profile::XChestProgressMultiplayerClaimedT&)
    {
        Chest().Count = Chest().MagicFind = 0;
        _profile.SetCrownChestProgressMultiplayer(Chest());
    }

    template <class Change>
    void Apply(const std::optional<std::vector<Change>>& changes)
    {
        if (changes)
            for (const Change& change : *changes)
                Apply(change);
    }

private:
    // None for abilities: they come with their Gorvald.
    std::vector<Data::ItemInstanceDataT>* ItemsOf(ItemCategoryType category)
    {
        Data::InventoryDataT& inventory = Made(_save.Inventory);
        switch (category) {
        case ItemCategoryType::Unit:
            return &Made(inventory.Units);
        case ItemCategoryType::Gorvald:
            return &Made(inventory.Gorvalds);
        case ItemCategoryType::Building:
            return &Made(inventory.Buildings);
        default:
            return nullptr;
        }
    }

    void SetBalance(CurrencyType currency, int balance)
    {
        (currency == Basic ? _save.BasicCurrency : _save.PremiumCurrency) = balance;
        _profile.Inventory.SetCurrency(currency, balance);
    }

    Data::WorldProgressionCavernDataT& Cavern(const std::optional<std::string>& id)
    {
        return EntryOf(Made(Made(_save.WorldProgression).CavernDatas), &Data::WorldProgressionCavernDataT::CavernId,
                       id);
    }
    Data::WorldProgressionZoneDataT& Zone(const std::optional<std::string>& id)
    {
        return EntryOf(Made(Made(_save.WorldProgression).ZoneDatas), &Data::WorldProgressionZoneDataT::ZoneId, id);
    }
    template <class Entry>
    static Entry& EntryOf(std::vector<Entry>& entries, std::optional<std::string> Entry::* idOf,
                          const std::optional<std::string>& id)
    {
        const auto found = std::ranges::find(entries, id, idOf);
        if (found != entries.end())
            return *found;
        Entry& added = entries.emplace_back();
        added.*idOf = id;
        return added;
    }

    Data::CrownChestProgressDataT& Chest()
    {
        if (!_save.CrownChestProgressMultiplayer)
            _save.CrownChestProgressMultiplayer = {.Max = CrownsInAChest};
        return *_save.CrownChestProgressMultiplayer;
    }

    Data::LocalSaveDataT& _save;
    LocalProfile& _profile;
    const ItemInstanceFactory& _items;
    IProfileAnalytics& _analytics;
};
} // namespace

void ApplyChanges(const Profile::XResponseT& changes, const ProfileParts& parts)
{
    ChangeWriter writer(parts);
    writer.Apply(changes.CurrencyBasicSpent);
    writer.Apply(changes.CurrencyPremiumSpent);
    writer.Apply(changes.UnitEquipped);
    writer.Apply(changes.UnitRemoved);
    writer.Apply(changes.CurrencyBasicReceived);
    writer.Apply(changes.CurrencyPremiumReceived);
    writer.Apply(changes.ItemsReceived);
    writer.Apply(changes.ItemsDeleted);
    writer.Apply(changes.XpReceived);
    writer.Apply(changes.WorldCavernUnlocked);
    writer.Apply(changes.WorldIslandUnlocked);
    writer.Apply(changes.WorldZonesUnlocked);
    writer.Apply(changes.WorldZonesLocked);
    writer.Apply(changes.NodeCompleted); // a won boss is locked, and completed all the same
    writer.Apply(changes.NodeReset);
    writer.Apply(changes.WorldCavernGrindIncremented);
    writer.Apply(changes.WorldZonesIncremented);
    writer.Apply(changes.WorldCavernGrindReseted);
    writer.Apply(changes.WorldCavernBossIncremented);
    writer.Apply(changes.TutorialRewardQueueIncremented);
    writer.Apply(changes.ChestProgressMultiplayerIncremented);
    writer.Apply(changes.ChestProgressMultiplayerClaimed);
}

void ShowItem(Data::ItemInstanceDataT& item, LocalInventory& inventory, const ItemInstanceFactory& items)
{
    switch (item.Category) {
    case ItemCategoryType::Unit:
        return inventory.AddSlug(items.TryCreateSlug(item));
    case ItemCategoryType::Building:
        return inventory.AddBuilding(items.TryCreateBuilding(item));
    case ItemCategoryType::Gorvald:
        if (const auto gorvald = items.TryCreateGorvald(item)) {
            item.ChildrenIds = gorvald->EquippedAbilityIds;
            inventory.AddGorvald(gorvald);
        }
        return;
    case ItemCategoryType::GorvaldAbility:
        return;
    }
}
