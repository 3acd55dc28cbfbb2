#pragma once
#include "data/forms/ItemInstanceDataT.h"
#include "schema/profile_generated.h"

// What an operation on the profile changed, for whoever makes changes.
namespace Profile
{
// Changes that consist of the same members differ only in their table, which says what they mean.
template <class Record>
struct XAmountT {
    using Table = Record;
    std::int32_t Amount = 0;
    static auto Fields(auto& form) { return std::tie(form.Amount); }
};
using XBasicCurrencySpentT = XAmountT<XBasicCurrencySpent>;
using XPremiumCurrencySpentT = XAmountT<XPremiumCurrencySpent>;
using XBasicCurrencyReceivedT = XAmountT<XBasicCurrencyReceived>;
using XPremiumCurrencyReceivedT = XAmountT<XPremiumCurrencyReceived>;
using XCurrencyReceivedT = XAmountT<XCurrencyReceived>;
using XCurrencySpentT = XAmountT<XCurrencySpent>;

template <class Record>
struct XUnitInBuildingT {
    using Table = Record;
    std::optional<std::string> UnitInstanceId;
    std::optional<std::string> BuildingInstanceId;
    static auto Fields(auto& form) { return std::tie(form.UnitInstanceId, form.BuildingInstanceId); }
};
using XUnitEquippedT = XUnitInBuildingT<XUnitEquipped>;
using XUnitRemovedT = XUnitInBuildingT<XUnitRemoved>;

template <class Record>
struct XAbilityOfGorvaldT {
    using Table = Record;
    std::optional<std::string> AbilityInstanceId;
    std::optional<std::string> GorvaldInstanceId;
    static auto Fields(auto& form) { return std::tie(form.AbilityInstanceId, form.GorvaldInstanceId); }
};
using XGorvaldAbilityEquippedT = XAbilityOfGorvaldT<XGorvaldAbilityEquipped>;
using XGorvaldAbilityRemovedT = XAbilityOfGorvaldT<XGorvaldAbilityRemoved>;

template <class Record>
struct XZoneT {
    using Table = Record;
    std::optional<std::string> ZoneId;
    static auto Fields(auto& form) { return std::tie(form.ZoneId); }
};
using XWorldZoneLockedT = XZoneT<XWorldZoneLocked>;
using XWorldZoneUnlockedT = XZoneT<XWorldZoneUnlocked>;
using XWorldZoneIncrementedT = XZoneT<XWorldZoneIncremented>;

template <class Record>
struct XCavernT {
    using Table = Record;
    std::optional<std::string> CavernId;
    static auto Fields(auto& form) { return std::tie(form.CavernId); }
};
using XWorldCavernUnlockedT = XCavernT<XWorldCavernUnlocked>;
using XWorldCavernGrindIncrementedT = XCavernT<XWorldCavernGrindIncremented>;
using XWorldCavernGrindResetedT = XCavernT<XWorldCavernGrindReseted>;
using XWorldCavernBossIncrementedT = XCavernT<XWorldCavernBossIncremented>;

template <class Record>
struct XNodeT {
    using Table = Record;
    std::optional<std::string> NodeId;
    static auto Fields(auto& form) { return std::tie(form.NodeId); }
};
using XNodeCompletedT = XNodeT<XNodeCompleted>;
using XNodeResetT = XNodeT<XNodeReset>;

template <class Record>
struct XItemDeletedT {
    using Table = Record;
    std::optional<std::string> InstanceId;
    static auto Fields(auto& form) { return std::tie(form.InstanceId); }
};
using XBuildingDeletedT = XItemDeletedT<XBuildingDeleted>;
using XSlugDeletedT = XItemDeletedT<XSlugDeleted>;

// One step, said by being there.
template <class Record>
struct XStepT {
    using Table = Record;
    static auto Fields(auto&) { return std::tie(); }
};
using XChestProgressMultiplayerClaimedT = XStepT<XChestProgressMultiplayerClaimed>;
using XTutorialRewardQueueIncrementedT = XStepT<XTutorialRewardQueueIncremented>;

struct XPlayerXPReceivedT {
    using Table = XPlayerXPReceived;
    std::int32_t XpReceived = 0;
    std::int32_t NewXPTotal = 0;
    std::int32_t NewLevel = 0; // 0: the level stays
    static auto Fields(auto& form) { return std::tie(form.XpReceived, form.NewXPTotal, form.NewLevel); }
};

struct XChestProgressMultiplayerIncrementedT {
    using Table = XChestProgressMultiplayerIncremented;
    std::int32_t MagicFind = 0;
    static auto Fields(auto& form) { return std::tie(form.MagicFind); }
};

struct XWorldIslandUnlockedT {
    using Table = XWorldIslandUnlocked;
    std::optional<std::string> IslandId;
    static auto Fields(auto& form) { return std::tie(form.IslandId); }
};

struct XStoryNodeCompletedT {
    using Table = XStoryNodeCompleted;
    std::optional<std::string> StoryId;
    static auto Fields(auto& form) { return std::tie(form.StoryId); }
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
