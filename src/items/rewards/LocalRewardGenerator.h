#pragma once
#include "items/rewards/GameSummary.h"
#include "items/rewards/IRewardProfile.h"
#include "items/rewards/LootGenerator.h"

// What a gain of experience makes of the player's total and level: one level more at most, however much it is.
Profile::XPlayerXPReceivedT GenerateXPReceived(const IRewardProfile& profile, int amount);

// Decides what a player gets after a battle, and from chests: experience, items and currency, as changes to the
// profile.
class LocalRewardGenerator
{
public:
    LocalRewardGenerator(const IRewardProfile& profile, const Data::QvDataLibrary& library)
        : _profile(profile), _loot(library)
    {
    }

    // Of a level, in spite of the name.
    Profile::XResponseT GenerateWorldZoneWinRewards(int encounterLevel, const Data::IslandData& island,
                                                    const Data::LevelSetupData& level, int magicFind) const;
    // In place of the usual rewards when a level that names some is won for the first time.
    Profile::XResponseT GenerateWorldZoneFirstTimeWinRewards(int encounterLevel, const Data::IslandData& island,
                                                             const Data::LevelSetupData& level, int magicFind) const;
    // Only the first boss of a cavern brings more than the usual.
    Profile::XResponseT GenerateWorldZoneWinRewards(int encounterLevel, const Data::WorldZoneData& zone,
                                                    int magicFind) const;
    // A lost battle gives nothing.
    Profile::XResponseT GenerateLossRewards(int encounterLevel, const Data::WorldZoneData& zone, int magicFind) const;
    Profile::XResponseT GenerateLossRewards(int encounterLevel, const Data::LevelSetupData& level, int magicFind) const;
    Profile::XResponseT GenerateMPQuickplayRewards(int rewardLevel, const GameSummary& summary, int magicFind) const;
    Profile::XResponseT GenerateCrownChestRewards(int rewardLevel, int magicFind) const;
    // Rolled freely, as the context says: also for what is bought, for chests and quick matches.
    Profile::XResponseT GenerateDebugRewards(const LootContext& context, bool withXP) const;

private:
    Profile::XResponseT WinRewards(const LootContext& context, bool isQueued, bool hasBossBonus) const;
    void AddXP(Profile::XResponseT& response, int encounterLevel) const;

    const IRewardProfile& _profile;
    LootGenerator _loot;
};
