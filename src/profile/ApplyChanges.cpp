#include "profile/ApplyChanges.h"

#include "items/instances/ItemInstanceFactory.h"
#include "profile/IProfileAnalytics.h"
#include "profile/LocalProfile.h"

using enum CurrencyType;

namespace
{
std::string IdOf(const std::optional<std::string>& id)
{
    return id.value_or("");
}

class ChangeWriter
{
public:
    ChangeWriter(LocalProfile& profile, const ItemInstanceFactory& items, IProfileAnalytics& analytics)
        : _profile(profile), _inventory(profile.Inventory), _items(items), _analytics(analytics)
    {
    }

    void Apply(const Profile::XBasicCurrencySpentT& spent) { Spend(Basic, spent.Amount); }
    void Apply(const Profile::XPremiumCurrencySpentT& spent) { Spend(Premium, spent.Amount); }
    void Apply(const Profile::XBasicCurrencyReceivedT& received) { Receive(Basic, received.Amount); }
    void Apply(const Profile::XPremiumCurrencyReceivedT& received) { Receive(Premium, received.Amount); }

    void Apply(const Profile::XUnitEquippedT& equipped)
    {
        _inventory.EquipSlugIntoBuilding(IdOf(equipped.UnitInstanceId), IdOf(equipped.BuildingInstanceId));
    }
    void Apply(const Profile::XUnitRemovedT& removed)
    {
        _inventory.RemoveSlugFromBuilding(IdOf(removed.UnitInstanceId), IdOf(removed.BuildingInstanceId));
    }
    void Apply(const Data::ItemInstanceDataT& received)
    {
        _inventory.AddItem(received, _items);
        _analytics.ReportLootItem(received);
    }
    void Apply(const Data::ItemInstanceReferenceDataT& deleted)
    {
        _inventory.DeleteItem(deleted.Category, IdOf(deleted.InstanceId));
    }

    void Apply(const Profile::XPlayerXPReceivedT& gain)
    {
        _profile.ReceivePlayerXP(gain.XpReceived, gain.NewXPTotal);
        if (gain.NewLevel < 1 || _profile.PlayerLevel() >= LocalProfile::MaxLevel)
            return;
        _profile.SetPlayerLevel(gain.NewLevel);
        _analytics.ReportPlayerLevelUp(gain.NewLevel);
    }

    void Apply(const Profile::XWorldCavernUnlockedT& unlocked)
    {
        const std::string id = IdOf(unlocked.CavernId);
        if (!_profile.HasUnlockedWorldCavern(id))
            _profile.SetCavernUnvisited(id);
        _profile.UnlockWorldCavern(id);
        _analytics.ReportUnlockCavern(id);
    }
    void Apply(const Profile::XWorldIslandUnlockedT& unlocked)
    {
        const std::string id = IdOf(unlocked.IslandId);
        if (!_profile.HasUnlockedIsland(id))
            _profile.SetIslandUnvisited(id);
        _profile.UnlockIsland(id);
        _analytics.ReportUnlockIsland(id);
    }
    void Apply(const Profile::XWorldZoneUnlockedT& unlocked) { _profile.UnlockWorldZone(IdOf(unlocked.ZoneId)); }
    // A locked zone has to be won again.
    void Apply(const Profile::XWorldZoneLockedT& locked)
    {
        _profile.LockWorldZone(IdOf(locked.ZoneId));
        _profile.ResetNode(IdOf(locked.ZoneId));
    }
    void Apply(const Profile::XNodeCompletedT& completed) { _profile.SetNodeIdCompleted(IdOf(completed.NodeId)); }
    void Apply(const Profile::XNodeResetT& reset) { _profile.ResetNode(IdOf(reset.NodeId)); }

    void Apply(const Profile::XWorldCavernGrindIncrementedT& won) { _profile.IncrementCavernGrind(IdOf(won.CavernId)); }
    void Apply(const Profile::XWorldCavernGrindResetedT& reset)
    {
        _profile.SetCavernGrindCount(IdOf(reset.CavernId), 0);
    }
    void Apply(const Profile::XWorldCavernBossIncrementedT& won) { _profile.IncrementCavernBoss(IdOf(won.CavernId)); }
    void Apply(const Profile::XWorldZoneIncrementedT& won) { _profile.IncrementZoneGrind(IdOf(won.ZoneId)); }

    void Apply(const Profile::XTutorialRewardQueueIncrementedT&) { _profile.IncrementTutorialRewardQueue(); }
    void Apply(const Profile::XChestProgressMultiplayerIncrementedT& won)
    {
        _profile.IncrementCrownChestProgressMultiplayer(won.MagicFind);
    }
    void Apply(const Profile::XChestProgressMultiplayerClaimedT&) { _profile.ClaimCrownChestProgressMultiplayer(); }

    template <class Change>
    void Apply(const std::optional<std::vector<Change>>& changes)
    {
        if (changes)
            for (const Change& change : *changes)
                Apply(change);
    }

private:
    void Spend(CurrencyType currency, int amount)
    {
        _inventory.ModifyCurrency(currency, -amount);
        _analytics.ReportSpentCurrency(currency, amount);
    }
    void Receive(CurrencyType currency, int amount)
    {
        _inventory.ModifyCurrency(currency, amount);
        _analytics.ReportLootCurrency(currency, amount);
    }

    LocalProfile& _profile;
    LocalInventory& _inventory;
    const ItemInstanceFactory& _items;
    IProfileAnalytics& _analytics;
};
} // namespace

void ApplyChanges(const Profile::XResponseT& changes, LocalProfile& profile, const ItemInstanceFactory& items,
                  IProfileAnalytics& analytics)
{
    ChangeWriter writer(profile, items, analytics);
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
    static_assert(std::tuple_size_v<decltype(Profile::XResponseT::Fields(changes))> == 22,
                  "A new kind of change needs its place in this list");
}
