#pragma once
#include "items/rewards/IRewardProfile.h"
#include "profile/LocalInventory.h"

namespace Data
{
struct CrownChestProgressDataT;
} // namespace Data

struct PlayerXPChange {
    int DeltaXP = 0;
    int NewTotal = 0;
};

// The player's progress, for screens to read and watch. It stands in the save and nowhere else: what is asked here is
// read there, what is set here is written there. Only the operations of ProfileInterface change it, and save it.
class LocalProfile final : public IRewardProfile
{
public:
    using Ids = std::vector<std::string>; // the oldest first

    explicit LocalProfile(Data::LocalSaveDataT& save);
    // Makes the items that the save holds, and tells who listens. Also when the save has become another player's.
    void Load(const ItemInstanceFactory& items);

    LocalInventory Inventory;

    int PlayerLevel() const override { return _playerLevel.Value(); }
    const SavedValue<int>& ReactivePlayerLevel() const { return _playerLevel; }
    int PlayerXP() const override;
    int NextLevelXP() const override; // 0 at the last level
    const Observable<PlayerXPChange>& OnPlayerXPChanged() const { return _xpChanged; }
    int TutorialQueueIndex() const override;

    // A world zone, cavern, island, realm or node that nobody knows is not unlocked, not completed and won 0 times.
    bool HasUnlockedWorldZone(std::string_view zoneId) const;
    bool HasUnlockedWorldCavern(std::string_view cavernId) const;
    bool HasUnlockedIsland(std::string_view islandId) const;
    const Ids& UnlockedCavernIds() const;
    int NumberOfWonCavernGrindCount(std::string_view cavernId) const;
    int NumberOfWonZoneCount(std::string_view zoneId) const;
    int NumberOfWonCavernBossCount(std::string_view cavernId) const override;

    bool HasCompletedNodeId(std::string_view nodeId) const;
    const Ids& CompletedNodeIds() const;
    const ReadOnlyReactiveProperty<std::string>& LatestCompletedNodeId() const { return _latestCompletedNode; }

    const SavedValue<std::string>& CurrentCavernId() const { return _currentCavernId; }
    const SavedValue<std::string>& CurrentIslandId() const { return _currentIslandId; }
    const SavedValue<std::string>& CurrentRealmId() const { return _currentRealmId; }
    const Ids& UnvisitedCavernIds() const;
    bool IsUnvisitedCavernId(std::string_view cavernId) const;
    bool IsUnvisitedRealmId(std::string_view realmId) const;

    int CrownChestProgress() const { return _crownProgress.Value(); } // wins online that fill the chest
    int CrownChestProgressMagicFind() const;
    const SavedValue<int>& ReactiveCrownChestProgress() const { return _crownProgress; }

    // Whether the player can still fight when these items are gone, and `instead` is there: of Gorvalds and of slugs,
    // one has to stay that their level allows.
    bool CanFightWithout(const std::vector<ItemInstanceDefinition>& items,
                         const ItemInstanceDefinition* instead = nullptr) const;

    // By ProfileInterface alone, which saves it.
    void SetPlayerLevel(int newLevel);
    void ReceivePlayerXP(int deltaXP, int total);
    void SetTutorialRewardQueue(int newIndex);
    void IncrementTutorialRewardQueue() { SetTutorialRewardQueue(TutorialQueueIndex() + 1); }
    void SetCrownChestProgressMultiplayer(const Data::CrownChestProgressDataT& progress);
    void IncrementCrownChestProgressMultiplayer(int magicFind);
    void ClaimCrownChestProgressMultiplayer();
    void SetCurrentCavernId(const std::string& id);
    void SetCurrentIslandId(const std::string& id);
    void SetCurrentRealmId(const std::string& id);
    void UnlockWorldZone(const std::string& id);
    void LockWorldZone(const std::string& id);
    void UnlockWorldCavern(const std::string& id);
    void LockWorldCavern(const std::string& id);
    void UnlockIsland(const std::string& id);
    void SetIslandUnvisited(const std::string& id);
    void SetCavernUnvisited(const std::string& id);
    void SetRealmUnvisited(const std::string& id);
    void SetCavernVisited(const std::string& id);
    void SetRealmVisited(const std::string& id);
    void SetNodeIdCompleted(const std::string& nodeId);
    void ResetNode(const std::string& nodeId);
    void SetCavernGrindCount(const std::string& id, int count);
    void SetZoneGrindCount(const std::string& id, int count);
    void SetCavernBossCount(const std::string& id, int count);
    void IncrementCavernGrind(const std::string& id);
    void IncrementZoneGrind(const std::string& id);
    void IncrementCavernBoss(const std::string& id);

private:
    Data::LocalSaveDataT& _save;
    Subject<Unit> _changed;
    SavedValue<int> _playerLevel, _crownProgress;
    SavedValue<std::string> _currentCavernId, _currentIslandId, _currentRealmId;
    Subject<PlayerXPChange> _xpChanged;
    ReactiveProperty<std::string> _latestCompletedNode; // empty when one was reset since
};

using ILocalProfile = const LocalProfile; // for whoever may only look
