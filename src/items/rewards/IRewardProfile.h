#pragma once
#include <string_view>

// What a player's rewards depend on.
class IRewardProfile
{
public:
    static constexpr int MaxLevel = 20;

    virtual ~IRewardProfile() = default;
    virtual int PlayerLevel() const = 0;
    virtual int PlayerXP() const = 0;           // all that was ever gained
    virtual int NextLevelXP() const = 0;        // at which the next level begins
    virtual int TutorialQueueIndex() const = 0; // how many items were handed out so far
    virtual int NumberOfWonCavernBossCount(std::string_view cavernId) const = 0;
};
