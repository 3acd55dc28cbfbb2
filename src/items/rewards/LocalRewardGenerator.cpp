#include "items/rewards/LocalRewardGenerator.h"

#include "base/Log.h"
#include "schema/design_generated.h"

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
constexpr int BaseXP = 20;
constexpr int XPPerLevel = 10;
constexpr int BossCurrency = 300;
constexpr float ShortMatchSeconds = 60;

LootContext ContextOf(int encounterLevel, const Data::IslandData& island, const Data::LevelSetupData& level,
                      int magicFind)
{
    const std::string ownTable = Data::Text(level.DropTableId());
    return {.ALevel = encounterLevel,
            .MagicFind = magicFind,
            .ItemDropTableId = ownTable.empty() ? Data::Text(island.DropTableId()) : ownTable};
}
} // namespace

Profile::XPlayerXPReceivedT GenerateXPReceived(const IRewardProfile& profile, int amount)
{
    Profile::XPlayerXPReceivedT gain{.XpReceived = amount, .NewXPTotal = profile.PlayerXP() + amount};
    if (profile.PlayerLevel() < IRewardProfile::MaxLevel && gain.NewXPTotal >= profile.NextLevelXP())
        gain.NewLevel = profile.PlayerLevel() + 1;
    return gain;
}

Profile::XResponseT LocalRewardGenerator::GenerateWorldZoneWinRewards(int encounterLevel,
                                                                      const Data::IslandData& island,
                                                                      const Data::LevelSetupData& level,
                                                                      int magicFind) const
{
    return WinRewards(ContextOf(encounterLevel, island, level, magicFind), level.QueuedRewards(),
                      level.Type() == Data::LevelType::Boss);
}

Profile::XResponseT LocalRewardGenerator::GenerateWorldZoneWinRewards(int encounterLevel,
                                                                      const Data::WorldZoneData& zone,
                                                                      int magicFind) const
{
    Log::Detail("Using obsolete data format: WorldZonedata");
    const LootContext context{
        .ALevel = encounterLevel, .MagicFind = magicFind, .ItemDropTableId = Data::Text(zone.DropTableId())};
    const bool isFirstBoss = zone.Type() == Data::WorldZoneType::Boss &&
                             _profile.NumberOfWonCavernBossCount(Data::Text(zone.CavernId())) == 0;
    return WinRewards(context, zone.QueuedRewards(), isFirstBoss);
}

Profile::XResponseT LocalRewardGenerator::WinRewards(const LootContext& context, bool isQueued, bool hasBossBonus) const
{
    LootDrop drop = isQueued ? _loot.GenerateQueuedLootDrop(context, _profile.TutorialQueueIndex())
                             : _loot.GenerateLootDrop(context);
    if (hasBossBonus)
        drop.AddItems({_loot.Items.GenerateSpecificItem(context, {ItemCategoryType::Unit, ItemRarityType::Legendary})},
                      BossCurrency);
    Profile::XResponseT response;
    AddXP(response, context.ALevel);
    drop.AddToResponse(response);
    return response;
}

Profile::XResponseT LocalRewardGenerator::GenerateWorldZoneFirstTimeWinRewards(int encounterLevel,
                                                                               const Data::IslandData& island,
                                                                               const Data::LevelSetupData& level,
                                                                               int magicFind) const
{
    const LootContext context = ContextOf(encounterLevel, island, level, magicFind);
    LootDrop drop;
    for (const Data::RewardRecipeData* reward : Data::Each(level.FirstTimeRewards())) {
        LootItemRecipe wanted{reward->Category(), reward->Rarity(), reward->Level(), Data::Text(reward->ResId())};
        if (reward->Rarity() == ItemRarityType{})
            wanted.Rarity.reset(); // the record leaves it open
        drop.Items.push_back(_loot.Items.GenerateSpecificItem(context, wanted));
    }
    Profile::XResponseT response;
    AddXP(response, encounterLevel);
    drop.AddToResponse(response);
    return response;
}

Profile::XResponseT LocalRewardGenerator::GenerateLossRewards(int, const Data::WorldZoneData&, int) const
{
    Log::Detail("Using obsolete data format: WorldZonedata");
    return {};
}
Profile::XResponseT LocalRewardGenerator::GenerateLossRewards(int, const Data::LevelSetupData&, int) const
{
    return {};
}

Profile::XResponseT LocalRewardGenerator::GenerateMPQuickplayRewards(int rewardLevel, const GameSummary& summary,
                                                                     int magicFind) const
{
    if (summary.Outcome.LocalGameOverReason == LocalGameOverReasonType::Forfeit)
        return {};
    if (summary.MatchElapsedSeconds < ShortMatchSeconds)
        rewardLevel /= 2;
    return GenerateDebugRewards({.ALevel = rewardLevel, .MagicFind = magicFind}, true);
}

Profile::XResponseT LocalRewardGenerator::GenerateCrownChestRewards(int rewardLevel, int magicFind) const
{
    return GenerateDebugRewards({.ALevel = rewardLevel, .Size = LootDropSize::Large, .MagicFind = magicFind}, false);
}

Profile::XResponseT LocalRewardGenerator::GenerateDebugRewards(const LootContext& context, bool withXP) const
{
    Profile::XResponseT response;
    if (withXP)
        AddXP(response, context.ALevel);
    _loot.GenerateLootDrop(context).AddToResponse(response);
    return response;
}

// Battles far below the player's own level teach little.
void LocalRewardGenerator::AddXP(Profile::XResponseT& response, int encounterLevel) const
{
    const int playerLevel = _profile.PlayerLevel();
    if (playerLevel >= IRewardProfile::MaxLevel)
        return;
    int amount = encounterLevel * XPPerLevel + BaseXP;
    if (encounterLevel < playerLevel)
        amount /= playerLevel - encounterLevel;
    response.XpReceived = {GenerateXPReceived(_profile, amount)};
}
