#pragma once
#include "data/forms/ItemInstanceDataT.h"
#include "data/forms/SavedLoadoutDataT.h"

namespace Data
{
struct InventoryDataT {
    using Table = InventoryData;
    std::optional<std::vector<ItemInstanceDataT>> Units;
    std::optional<std::vector<ItemInstanceDataT>> Buildings;
    std::optional<std::vector<ItemInstanceDataT>> Gorvalds;
    static auto Fields(auto& form) { return std::tie(form.Units, form.Buildings, form.Gorvalds); }
};

struct WorldProgressionCavernDataT {
    using Table = WorldProgressionCavernData;
    std::optional<std::string> CavernId;
    std::int32_t GrindCount = 0;
    std::int32_t BossCount = 0;
    static auto Fields(auto& form) { return std::tie(form.CavernId, form.GrindCount, form.BossCount); }
};

struct WorldProgressionZoneDataT {
    using Table = WorldProgressionZoneData;
    std::optional<std::string> ZoneId;
    std::int32_t GrindCount = 0;
    static auto Fields(auto& form) { return std::tie(form.ZoneId, form.GrindCount); }
};

// How many battles were won, by cavern and by zone.
struct WorldProgressionDataT {
    using Table = WorldProgressionData;
    std::optional<std::vector<WorldProgressionCavernDataT>> CavernDatas;
    std::optional<std::vector<WorldProgressionZoneDataT>> ZoneDatas;
    static auto Fields(auto& form) { return std::tie(form.CavernDatas, form.ZoneDatas); }
};

struct OnlineAccountDataT {
    using Table = OnlineAccountData;
    std::optional<std::string> PlayerId;
    std::optional<std::string> CustomLoginId;
    static auto Fields(auto& form) { return std::tie(form.PlayerId, form.CustomLoginId); }
};

struct PlayerInformationT {
    using Table = PlayerInformation;
    std::optional<std::string> DisplayName;
    static auto Fields(auto& form) { return std::tie(form.DisplayName); }
};

struct CrownChestProgressDataT {
    using Table = CrownChestProgressData;
    std::int32_t Count = 0; // wins that fill the chest
    std::int32_t Max = 0;
    std::int32_t MagicFind = 0; // per cent
    static auto Fields(auto& form) { return std::tie(form.Count, form.Max, form.MagicFind); }
};

// All that a player keeps on the device, stored whole in one file.
struct LocalSaveDataT {
    using Table = LocalSaveData;
    std::int32_t CompatVersion = 0;
    std::int32_t PlayerLevel = 0;
    std::int32_t PlayerXP = 0;
    std::int32_t BasicCurrency = 0;
    std::optional<std::vector<std::string>> EquippedUnits;
    std::optional<InventoryDataT> Inventory;
    std::optional<std::vector<std::string>> UnlockedZoneIds;
    std::optional<std::vector<std::string>> UnlockedCavernIds;
    std::optional<WorldProgressionDataT> WorldProgression;
    std::optional<OnlineAccountDataT> OnlineAccount;
    std::optional<std::vector<SavedLoadoutDataT>> Loadouts;
    std::int32_t TutorialRewardIndex = 0;
    std::optional<std::vector<std::string>> NoShowTooltips;
    std::optional<CrownChestProgressDataT> CrownChestProgressMultiplayer;
    std::optional<CrownChestProgressDataT> CrownChestProgressSinglePlayer;
    std::optional<std::vector<std::int32_t>> ShopCaravanIndexPurchases; // by offer
    std::int64_t ShopCaravanPeriodIndex = 0;
    std::int32_t PremiumCurrency = 0;
    std::optional<std::string> CurrentCavernId;
    std::optional<std::vector<std::string>> UnvisitedCavernIds;
    std::optional<Data::PlayerInformationT> PlayerInformation;
    std::optional<std::vector<std::string>> CompletedNodeIds; // empty: a player who begins
    std::optional<std::vector<std::string>> UnlockedRealmIds;
    std::optional<std::string> CurrentRealmId;
    std::optional<std::vector<std::string>> UnvisitedRealmIds;
    std::optional<std::vector<std::string>> UnlockedIslandIds;
    std::optional<std::string> CurrentIslandId;
    std::optional<std::vector<std::string>> UnvisitedIslandIds;
    static auto Fields(auto& form)
    {
        return std::tie(form.CompatVersion, form.PlayerLevel, form.PlayerXP, form.BasicCurrency, form.EquippedUnits,
                        form.Inventory, form.UnlockedZoneIds, form.UnlockedCavernIds, form.WorldProgression,
                        form.OnlineAccount, form.Loadouts, form.TutorialRewardIndex, form.NoShowTooltips,
                        form.CrownChestProgressMultiplayer, form.CrownChestProgressSinglePlayer,
                        form.ShopCaravanIndexPurchases, form.ShopCaravanPeriodIndex, form.PremiumCurrency,
                        form.CurrentCavernId, form.UnvisitedCavernIds, form.PlayerInformation, form.CompletedNodeIds,
                        form.UnlockedRealmIds, form.CurrentRealmId, form.UnvisitedRealmIds, form.UnlockedIslandIds,
                        form.CurrentIslandId, form.UnvisitedIslandIds);
    }
};
} // namespace Data
