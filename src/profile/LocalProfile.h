#pragma once
#include "items/rewards/IRewardProfile.h"
#include "profile/LocalInventory.h"

#include <map>
#include <set>

namespace Data
{
struct CrownChestProgressDataT;
struct LocalSaveDataT;
} // namespace Data

struct PlayerXPChange {
    int DeltaXP = 0;
    int NewTotal = 0;
};

// The player's progress, for screens to read and watch. It mirrors the save: only the operations of ProfileInterface
// change it, together with the save.
class LocalProfile final : public IRewardProfile
{
public:
    static constexpr int MaxLevel = 20;
    using Ids = std::set<std::string, std::less<>>;

    explicit LocalProfile(Data::LocalSaveDataT& save);

    LocalInventory Inventory;

    int PlayerLevel() const override { return _playerLevel.HasValue() ? _playerLevel.Value() : 0; }
    const ReadOnlyReactiveProperty<int>& ReactivePlayerLevel() const { return _playerLevel; }
    int PlayerXP() const override { return _playerXP; }
    int NextLevelXP() const override; // 0 at the last level
    const Observable<PlayerXPChange>& OnPlayerXPChanged() const { return _xpChanged; }
    int TutorialQueueIndex() const override { return _tutorialQueueIndex; }

    // A world zone, cavern, island, realm or node that nobody knows is not unlocked, not completed and won 0 times.
    bool HasUnlockedWorldZone(std::string_view zoneId) const { return _unlockedWorldZoneIds.contains(zoneId); }
    bool HasUnlockedWorldCavern(std::string_view cavernId) const { return _unlockedWorldCavernIds.contains(cavernId); }
    bool HasUnlockedIsland(std::string_view islandId) const { return _unlockedIslandIds.contains(islandId); }
    const Ids& UnlockedCavernIds() const { return _unlockedWorldCavernIds; }
    int NumberOfWonCavernGrindCount(std::string_view cavernId) const;
    int NumberOfWonZoneCount(std::string_view zoneId) const;
    int NumberOfWonCavernBossCount(std::string_view cavernId) const override;

    bool HasCompletedNodeId(std::string_view nodeId) const { return _completedNodeIds.contains(nodeId); }
    const Ids& CompletedNodeIds() const { return _completedNodeIds; }
    const ReadOnlyReactiveProperty<std::string>& LatestCompletedNodeId() const { return _latestCompletedNode; }

    const ReadOnlyReactiveProperty<std::string>& CurrentCavernId() const { return _currentCavernId; }
    const ReadOnlyReactiveProperty<std::string>& CurrentIslandId() const { return _currentIslandId; }
    const ReadOnlyReactiveProperty<std::string>& CurrentRealmId() const { return _currentRealmId; }
    const std::vector<std::string>& UnvisitedCavernIds() const { return _unvisitedCavernIds; }
    bool IsUnvisitedCavernId(const std::string& cavernId) const;
    bool IsUnvisitedRealmId(const std::string& realmId) const;

    int CrownChestProgress() const { return _crownProgress.Value(); } // wins online that fill the chest
    int CrownChestProgressMagicFind() const { return _crownMagicFind; }
    const ReadOnlyReactiveProperty<int>& ReactiveCrownChestProgress() const { return _crownProgress; }

    // By ProfileInterface alone, together with the save.
    void SetPlayerLevel(int newLevel) { _playerLevel.Set(newLevel); }
    void ReceivePlayerXP(int deltaXP, int total);
    void SetTutorialRewardQueue(int newIndex) { _tutorialQueueIndex = newIndex; }
    void SetCrownChestProgressMultiplayer(const Data::CrownChestProgressDataT& progress);
    void SetCurrentCavernId(const std::string& id) { _currentCavernId.Set(id); }
    void SetCurrentIslandId(const std::string& id) { _currentIslandId.Set(id); }
    void SetCurrentRealmId(const std::string& id) { _currentRealmId.Set(id); }
    void UnlockWorldZone(const std::string& id) { _unlockedWorldZoneIds.insert(id); }
    void LockWorldZone(const std::string& id) { _unlockedWorldZoneIds.erase(id); }
    void UnlockWorldCavern(const std::string& id) { _unlockedWorldCavernIds.insert(id); }
    void UnlockIsland(const std::string& id) { _unlockedIslandIds.insert(id); }
    void SetCavernUnvisited(const std::string& id);
    void SetRealmUnvisited(const std::string& id);
    void SetCavernVisited(const std::string& id) { std::erase(_unvisitedCavernIds, id); }
    void SetRealmVisited(const std::string& id) { std::erase(_unvisitedRealmIds, id); }
    void SetNodeIdCompleted(const std::string& nodeId);
    void ResetNode(const std::string& nodeId);
    void SetCavernGrindCount(const std::string& id, int count) { _cavernGrindCounts[id] = count; }
    void SetZoneGrindCount(const std::string& id, int count) { _zoneGrindCounts[id] = count; }
    void SetCavernBossCount(const std::string& id, int count) { _cavernBossCounts[id] = count; }

private:
    using Counts = std::map<std::string, int, std::less<>>;

    NoDefaultReactiveProperty<int> _playerLevel;
    int _playerXP = 0;
    Subject<PlayerXPChange> _xpChanged;
    int _tutorialQueueIndex = 0;
    ReactiveProperty<std::string> _currentCavernId;
    ReactiveProperty<std::string> _currentIslandId;
    ReactiveProperty<std::string> _currentRealmId;
    ReactiveProperty<std::string> _latestCompletedNode;
    ReactiveProperty<int> _crownProgress;
    int _crownMagicFind = 0;
    Ids _unlockedWorldZoneIds, _unlockedWorldCavernIds, _unlockedIslandIds, _completedNodeIds;
    std::vector<std::string> _unvisitedCavernIds, _unvisitedRealmIds; // the oldest first
    Counts _cavernGrindCounts, _zoneGrindCounts, _cavernBossCounts;
};

using ILocalProfile = const LocalProfile; // for whoever may only look
