#include "base/Random.h"
#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"
#include "schema/design_generated.h"

using Response = ProfileInterface::Response;

namespace
{
constexpr double RewardMilliseconds = 100;
} // namespace

Task<Response> ProfileInterface::FinishLevel(const Data::WorldZoneData& zone, int encounterLevel, int magicFind)
{
    const std::string zoneId = Data::Text(zone.ZoneId()), cavernId = Data::Text(zone.CavernId());
    Profile::XResponseT changes = _rewards.GenerateWorldZoneWinRewards(encounterLevel, zone, magicFind);
    changes.WorldZonesIncremented = {{.ZoneId = zoneId}};
    changes.NodeCompleted = {{.NodeId = zoneId}};
    if (zone.Type() == Data::WorldZoneType::Grind) {
        changes.WorldCavernGrindIncremented = {{.CavernId = cavernId}};
    } else {
        changes.WorldCavernGrindReseted = {{.CavernId = cavernId}};
        changes.WorldCavernBossIncremented = {{.CavernId = cavernId}};
        changes.WorldZonesLocked = {{.ZoneId = zoneId}};
        if (const std::string next = Data::Text(zone.CavernToUnlock()); !next.empty())
            changes.WorldCavernUnlocked = {{.CavernId = next}};
    }
    return Run({.Changes = std::move(changes), .Milliseconds = RewardMilliseconds});
}

Task<Response> ProfileInterface::FinishLevel(bool firstTime, const Data::IslandData& island,
                                             const Data::LevelSetupData& level, int encounterLevel, int magicFind,
                                             bool saveProgress)
{
    Profile::XResponseT changes = WinLevel(firstTime, island, level, encounterLevel, magicFind);
    if (saveProgress)
        changes.NodeCompleted = {{.NodeId = Data::Text(level.LevelId())}};
    return Run({.Changes = std::move(changes), .Milliseconds = RewardMilliseconds});
}

Profile::XResponseT ProfileInterface::WinLevel(bool firstTime, const Data::IslandData& island,
                                               const Data::LevelSetupData& level, int encounterLevel,
                                               int magicFind) const
{
    const bool namesRewards = Data::Len(level.FirstTimeRewards()) > 0;
    return firstTime && namesRewards
               ? _rewards.GenerateWorldZoneFirstTimeWinRewards(encounterLevel, island, level, magicFind)
               : _rewards.GenerateWorldZoneWinRewards(encounterLevel, island, level, magicFind);
}

Task<Response> ProfileInterface::FinishPartyLevel(const Data::IslandData& island, const Data::LevelSetupData& level,
                                                  int encounterLevel, int magicFind)
{
    Profile::XResponseT changes = WinLevel(true, island, level, encounterLevel, magicFind);
    changes.NodeCompleted = {{.NodeId = Data::Text(level.LevelId())}};
    changes.ChestProgressMultiplayerIncremented = {{.MagicFind = magicFind}};
    return Run({.Changes = std::move(changes), .Milliseconds = RewardMilliseconds});
}

Task<Response> ProfileInterface::FailLevel(const Data::WorldZoneData& zone, int magicFind)
{
    const int level = std::clamp(_profile.PlayerLevel(), zone.MinLevel(), std::max(zone.MinLevel(), zone.MaxLevel()));
    return Run({.Changes = _rewards.GenerateLossRewards(level, zone, magicFind), .Milliseconds = RewardMilliseconds});
}

Task<Response> ProfileInterface::FailLevel(const Data::LevelSetupData& level, int magicFind)
{
    return Run({.Changes = _rewards.GenerateLossRewards(_profile.PlayerLevel(), level, magicFind),
                .Milliseconds = RewardMilliseconds});
}

Task<Response> ProfileInterface::FinishMPQuickPlayMatch(int opponentLevel, const GameSummary& summary, int magicFind)
{
    const int rewardLevel = std::min(_profile.PlayerLevel() + Random::Range(0, 2), opponentLevel);
    Profile::XResponseT changes = _rewards.GenerateMPQuickplayRewards(rewardLevel, summary, magicFind);
    if (summary.Outcome.LocalPlayerVictorious())
        changes.ChestProgressMultiplayerIncremented = {{.MagicFind = magicFind}};
    return Run({.Changes = std::move(changes), .Milliseconds = RewardMilliseconds});
}

// Once: a second press finds the chest empty.
Task<Response> ProfileInterface::ClaimCrownChest(int magicFind)
{
    Profile::XResponseT changes = _rewards.GenerateCrownChestRewards(_profile.PlayerLevel(), magicFind);
    changes.ChestProgressMultiplayerClaimed = {{Profile::XChestProgressMultiplayerClaimedT()}};
    return Run({
        .Changes = std::move(changes),
        .Milliseconds = RewardMilliseconds,
        .Refuse = [this] { return _profile.CrownChestProgress() > 0 ? ProfileError::None : ProfileError::NotOwned; },
    });
}

Task<Response> ProfileInterface::DebugGrantLoot(const LootContext& context, bool addXP)
{
    return Run({.Changes = _rewards.GenerateDebugRewards(context, addXP), .Milliseconds = RewardMilliseconds});
}

void ProfileInterface::DebugGiveCurrency(int amount)
{
    Run({.Changes = {.CurrencyBasicReceived = {{{.Amount = amount}}}}}).Forget();
}

void ProfileInterface::DebugGiveItem(const ItemInstanceDefinition& item)
{
    Run({.Changes = {.ItemsReceived = {{item.ToItemInstanceData()}}}}).Forget();
}

void ProfileInterface::DebugGiveXP(int amount)
{
    Run({.Changes = {.XpReceived = {{GenerateXPReceived(amount)}}}}).Forget();
}

void ProfileInterface::DebugResetSave()
{
    _save.TryCreate().Forget();
    SetupProfile();
}
