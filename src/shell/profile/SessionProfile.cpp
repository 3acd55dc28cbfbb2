#include "shell/profile/SessionProfile.h"

#include "base/Random.h"
#include "schema/design_generated.h"

Task<Profile::XResponseT> SessionProfile::FinishLevel(const Victory& victory)
{
    const auto& [level, island, encounterLevel, magicFind, isFirstTime, savesProgress] = victory;
    if (!level || !island)
        return {};
    const bool namesRewards = level->FirstTimeRewards() && level->FirstTimeRewards()->size() > 0;
    if (savesProgress)
        _completedNodeIds.insert(Data::Text(level->LevelId()));
    return Receive(isFirstTime && namesRewards
                       ? _rewards.GenerateWorldZoneFirstTimeWinRewards(encounterLevel, *island, *level, magicFind)
                       : _rewards.GenerateWorldZoneWinRewards(encounterLevel, *island, *level, magicFind));
}

Task<Profile::XResponseT> SessionProfile::FailLevel(const Data::LevelSetupData*, int)
{
    return Receive(_rewards.GenerateLossRewards());
}

Task<Profile::XResponseT> SessionProfile::FinishMPQuickPlayMatch(int opponentLevel, const GameSummary& summary,
                                                                 int magicFind)
{
    const int rewardLevel = std::min(_level + Random::Range(0, 2), opponentLevel);
    return Receive(_rewards.GenerateMPQuickplayRewards(rewardLevel, summary, magicFind));
}

Task<Profile::XResponseT> SessionProfile::Receive(Profile::XResponseT rewards)
{
    if (rewards.XpReceived) {
        const Profile::XPlayerXPReceivedT& gain = rewards.XpReceived->front();
        _xp = gain.NewXPTotal;
        _level = std::max(_level, gain.NewLevel);
    }
    if (rewards.ItemsReceived)
        _itemsReceived += static_cast<int>(rewards.ItemsReceived->size());
    return CompletedTask(std::move(rewards));
}

// 50, 100, 200, 350, 600 …: each step is as long as the two before it together.
int SessionProfile::NextLevelXP() const
{
    int total = 0;
    for (int level = 1, step = 50, next = 50; level <= _level; ++level) {
        total += step;
        step = std::exchange(next, step + next);
    }
    return total;
}
