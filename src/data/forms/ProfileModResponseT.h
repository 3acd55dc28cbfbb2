#pragma once
#include "data/forms/ItemInstanceDataT.h"
#include "schema/profile_generated.h"

// What an operation on the profile changed, for whoever makes changes.
namespace Profile
{
struct XBasicCurrencySpentT {
    using Table = XBasicCurrencySpent;
    std::int32_t Amount = 0;
    static auto Fields(auto& form) { return std::tie(form.Amount); }
};

struct XPremiumCurrencySpentT {
    using Table = XPremiumCurrencySpent;
    std::int32_t Amount = 0;
    static auto Fields(auto& form) { return std::tie(form.Amount); }
};

struct XUnitEquippedT {
    using Table = XUnitEquipped;
    std::optional<std::string> UnitInstanceId;
    std::optional<std::string> BuildingInstanceId;
    static auto Fields(auto& form) { return std::tie(form.UnitInstanceId, form.BuildingInstanceId); }
};

struct XUnitRemovedT {
    using Table = XUnitRemoved;
    std::optional<std::string> UnitInstanceId;
    std::optional<std::string> BuildingInstanceId;
    static auto Fields(auto& form) { return std::tie(form.UnitInstanceId, form.BuildingInstanceId); }
};

struct XBasicCurrencyReceivedT {
    using Table = XBasicCurrencyReceived;
    std::int32_t Amount = 0;
    static auto Fields(auto& form) { return std::tie(form.Amount); }
};

struct XPremiumCurrencyReceivedT {
    using Table = XPremiumCurrencyReceived;
    std::int32_t Amount = 0;
    static auto Fields(auto& form) { return std::tie(form.Amount); }
};

struct XPlayerXPReceivedT {
    using Table = XPlayerXPReceived;
    std::int32_t XpReceived = 0;
    std::int32_t NewXPTotal = 0;
    std::int32_t NewLevel = 0; // 0: the level stays
    static auto Fields(auto& form) { return std::tie(form.XpReceived, form.NewXPTotal, form.NewLevel); }
};

struct XWorldZoneLockedT {
    using Table = XWorldZoneLocked;
    std::optional<std::string> ZoneId;
    static auto Fields(auto& form) { return std::tie(form.ZoneId); }
};

struct XWorldZoneUnlockedT {
    using Table = XWorldZoneUnlocked;
    std::optional<std::string> ZoneId;
    static auto Fields(auto& form) { return std::tie(form.ZoneId); }
};

struct XWorldZoneIncrementedT {
    using Table = XWorldZoneIncremented;
    std::optional<std::string> ZoneId;
    static auto Fields(auto& form) { return std::tie(form.ZoneId); }
};

struct XChestProgressMultiplayerIncrementedT {
    using Table = XChestProgressMultiplayerIncremented;
    std::int32_t MagicFind = 0;
    static auto Fields(auto& form) { return std::tie(form.MagicFind); }
};

struct XChestProgressMultiplayerClaimedT {
    using Table = XChestProgressMultiplayerClaimed;
    static auto Fields(auto&) { return std::tie(); }
};

struct XWorldCavernUnlockedT {
    using Table = XWorldCavernUnlocked;
    std::optional<std::string> CavernId;
    static auto Fields(auto& form) { return std::tie(form.CavernId); }
};

struct XWorldCavernGrindIncrementedT {
    using Table = XWorldCavernGrindIncremented;
    std::optional<std::string> CavernId;
    static auto Fields(auto& form) { return std::tie(form.CavernId); }
};

struct XWorldCavernGrindResetedT {
    using Table = XWorldCavernGrindReseted;
    std::optional<std::string> CavernId;
    static auto Fields(auto& form) { return std::tie(form.CavernId); }
};

struct XWorldCavernBossIncrementedT {
    using Table = XWorldCavernBossIncremented;
    std::optional<std::string> CavernId;
    static auto Fields(auto& form) { return std::tie(form.CavernId); }
};

struct XWorldIslandUnlockedT {
    using Table = XWorldIslandUnlocked;
    std::optional<std::string> IslandId;
    static auto Fields(auto& form) { return std::tie(form.IslandId); }
};

struct XTutorialRewardQueueIncrementedT {
    using Table = XTutorialRewardQueueIncremented;
    static auto Fields(auto&) { return std::tie(); }
};

struct XNodeCompletedT {
    using Table = XNodeCompleted;
    std::optional<std::string> NodeId;
    static auto Fields(auto& form) { return std::tie(form.NodeId); }
};

struct XNodeResetT {
    using Table = XNodeReset;
    std::optional<std::string> NodeId;
    static auto Fields(auto& form) { return std::tie(form.NodeId); }
};

struct XGorvaldAbilityEquippedT {
    using Table = XGorvaldAbilityEquipped;
    std::optional<std::string> AbilityInstanceId;
    std::optional<std::string> GorvaldInstanceId;
    static auto Fields(auto& form) { return std::tie(form.AbilityInstanceId, form.GorvaldInstanceId); }
};

struct XGorvaldAbilityRemovedT {
    using Table = XGorvaldAbilityRemoved;
    std::optional<std::string> AbilityInstanceId;
    std::optional<std::string> GorvaldInstanceId;
    static auto Fields(auto& form) { return std::tie(form.AbilityInstanceId, form.GorvaldInstanceId); }
};

// All changes of one operation: a list for each kind.
struct XResponseT {
    using Table = XResponse;
    std::optional<std::vector<XBasicCurrencySpentT>> CurrencyBasicSpent;
    std::optional<std::vector<XPremiumCurrencySpentT>> CurrencyPremiumSpent;
    std::optional<std::vector<XUnitEquippedT>> UnitEquipped;
    std::optional<std::vector<XUnitRemovedT>> UnitRemoved;
    std::optional<std::vector<Data::ItemInstanceDataT>> ItemsReceived;
    std::optional<std::vector<Data::ItemInstanceReferenceDataT>> ItemsDeleted;
    std::optional<std::vector<XBasicCurrencyReceivedT>> CurrencyBasicReceived;
    std::optional<std::vector<XPremiumCurrencyReceivedT>> CurrencyPremiumReceived;
    std::optional<std::vector<XPlayerXPReceivedT>> XpReceived;
    std::optional<std::vector<XWorldZoneLockedT>> WorldZonesLocked;
    std::optional<std::vector<XWorldZoneUnlockedT>> WorldZonesUnlocked;
    std::optional<std::vector<XWorldZoneIncrementedT>> WorldZonesIncremented;
    std::optional<std::vector<XChestProgressMultiplayerIncrementedT>> ChestProgressMultiplayerIncremented;
    std::optional<std::vector<XChestProgressMultiplayerClaimedT>> ChestProgressMultiplayerClaimed;
    std::optional<std::vector<XWorldCavernUnlockedT>> WorldCavernUnlocked;
    std::optional<std::vector<XWorldCavernGrindIncrementedT>> WorldCavernGrindIncremented;
    std::optional<std::vector<XWorldCavernGrindResetedT>> WorldCavernGrindReseted;
    std::optional<std::vector<XWorldCavernBossIncrementedT>> WorldCavernBossIncremented;
    std::optional<std::vector<XWorldIslandUnlockedT>> WorldIslandUnlocked;
    std::optional<std::vector<XTutorialRewardQueueIncrementedT>> TutorialRewardQueueIncremented;
    std::optional<std::vector<XNodeCompletedT>> NodeCompleted;
    std::optional<std::vector<XNodeResetT>> NodeReset;
    static auto Fields(auto& form)
    {
        return std::tie(form.CurrencyBasicSpent, form.CurrencyPremiumSpent, form.UnitEquipped, form.UnitRemoved,
                        form.ItemsReceived, form.ItemsDeleted, form.CurrencyBasicReceived, form.CurrencyPremiumReceived,
                        form.XpReceived, form.WorldZonesLocked, form.WorldZonesUnlocked, form.WorldZonesIncremented,
                        form.ChestProgressMultiplayerIncremented, form.ChestProgressMultiplayerClaimed,
                        form.WorldCavernUnlocked, form.WorldCavernGrindIncremented, form.WorldCavernGrindReseted,
                        form.WorldCavernBossIncremented, form.WorldIslandUnlocked, form.TutorialRewardQueueIncremented,
                        form.NodeCompleted, form.NodeReset);
    }
};

struct ProfileModResponseT {
    using Table = ProfileModResponse;
    std::int32_t Error = 0; // 0: done
    std::optional<XResponseT> X;
    static auto Fields(auto& form) { return std::tie(form.Error, form.X); }
};
} // namespace Profile
