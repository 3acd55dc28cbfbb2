#pragma once
#include "data/forms/ProfileModResponseT.h"
#include "reactive/Task.h"

#include <string>

namespace Data
{
struct IslandData;
struct LevelSetupData;
} // namespace Data
struct GameSummary;

// What the end of a battle asks of the player's profile, and writes into it. Records may be missing.
class IEncounterProfile
{
public:
    struct Victory {
        const Data::LevelSetupData* Level = nullptr;
        const Data::IslandData* Island = nullptr;
        int EncounterLevel = 1;
        int MagicFind = 0;
        bool IsFirstTime = false;
        bool SavesProgress = false;
    };

    virtual ~IEncounterProfile() = default;
    virtual void IncrementSPEncounters() = 0; // against the computer
    virtual void IncrementMPEncounters() = 0; // online
    virtual bool HasUnlockedIsland(const std::string& islandId) const = 0;
    virtual bool HasCompletedNodeId(const std::string& nodeId) const = 0;

    // All give what the player receives.
    virtual Task<Profile::XResponseT> FinishLevel(const Victory& victory) = 0;
    virtual Task<Profile::XResponseT> FailLevel(const Data::LevelSetupData* level, int magicFind) = 0;
    virtual Task<Profile::XResponseT> FinishMPQuickPlayMatch(int opponentLevel, const GameSummary& summary,
                                                             int magicFind) = 0;
};
