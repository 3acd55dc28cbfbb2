#include "profile/LocalProfile.h"

#include "schema/save_forms.h"

namespace
{
template <class Counts>
int CountOf(const Counts& counts, std::string_view id)
{
    const auto found = counts.find(id);
    return found == counts.end() ? 0 : found->second;
}

void AddOnce(std::vector<std::string>& ids, const std::string& id)
{
    if (std::ranges::find(ids, id) == ids.end())
        ids.push_back(id);
}
} // namespace

LocalProfile::LocalProfile(Data::LocalSaveDataT& save) : Inventory(save.Loadouts) {}

// 50, 100, 200, 350, 600 …: each step is as long as the two before it together.
int LocalProfile::NextLevelXP() const
{
    if (PlayerLevel() >= MaxLevel)
        return 0;
    int total = 0;
    for (int level = 1, step = 50, next = 50; level <= PlayerLevel(); ++level) {
        total += step;
        step = std::exchange(next, step + next);
    }
    return total;
}

void LocalProfile::ReceivePlayerXP(int deltaXP, int total)
{
    _playerXP = total;
    _xpChanged.Publish({deltaXP, total});
}

int LocalProfile::NumberOfWonCavernGrindCount(std::string_view cavernId) const
{
    return CountOf(_cavernGrindCounts, cavernId);
}
int LocalProfile::NumberOfWonZoneCount(std::string_view zoneId) const
{
    return CountOf(_zoneGrindCounts, zoneId);
}
int LocalProfile::NumberOfWonCavernBossCount(std::string_view cavernId) const
{
    return CountOf(_cavernBossCounts, cavernId);
}

bool LocalProfile::IsUnvisitedCavernId(const std::string& cavernId) const
{
    return std::ranges::find(_unvisitedCavernIds, cavernId) != _unvisitedCavernIds.end();
}
bool LocalProfile::IsUnvisitedRealmId(const std::string& realmId) const
{
    return std::ranges::find(_unvisitedRealmIds, realmId) != _unvisitedRealmIds.end();
}
void LocalProfile::SetCavernUnvisited(const std::string& id)
{
    AddOnce(_unvisitedCavernIds, id);
}
void LocalProfile::SetRealmUnvisited(const std::string& id)
{
    AddOnce(_unvisitedRealmIds, id);
}

void LocalProfile::SetCrownChestProgressMultiplayer(const Data::CrownChestProgressDataT& progress)
{
    _crownMagicFind = progress.MagicFind;
    _crownProgress.Set(progress.Count);
}

void LocalProfile::SetNodeIdCompleted(const std::string& nodeId)
{
    _completedNodeIds.insert(nodeId);
    _latestCompletedNode.Set(nodeId);
}

// Whoever watches is told in any case: their node may be the one.
void LocalProfile::ResetNode(const std::string& nodeId)
{
    _completedNodeIds.erase(nodeId);
    if (_latestCompletedNode.Value().empty())
        _latestCompletedNode.Notify();
    else
        _latestCompletedNode.Set("");
}
