#pragma once
#include "encounters/IEncounterProfile.h"
#include "items/rewards/LocalRewardGenerator.h"

#include <set>

// Stands in for the player's profile until games are saved: it forgets everything when the game ends, and the items
// that it hands out cannot be used yet.
class SessionProfile final : public IEncounterProfile, public IRewardProfile
{
public:
    explicit SessionProfile(const Data::QvDataLibrary& library) : _rewards(*this, library) {}

    void IncrementSPEncounters() override {} // nobody asks for these numbers yet
    void IncrementMPEncounters() override {}
    bool HasUnlockedIsland(const std::string&) const override { return true; } // who can play there may win there
    bool HasCompletedNodeId(const std::string& nodeId) const override { return _completedNodeIds.contains(nodeId); }

    Task<Profile::XResponseT> FinishLevel(const Victory& victory) override;
    Task<Profile::XResponseT> FailLevel(const Data::LevelSetupData* level, int magicFind) override;
    Task<Profile::XResponseT> FinishMPQuickPlayMatch(int opponentLevel, const GameSummary& summary,
                                                     int magicFind) override;

    int PlayerLevel() const override { return _level; }
    int PlayerXP() const override { return _xp; }
    int NextLevelXP() const override;
    int TutorialQueueIndex() const override { return _itemsReceived; }
    int NumberOfWonCavernBossCount(std::string_view) const override { return 0; }

private:
    Task<Profile::XResponseT> Receive(Profile::XResponseT rewards);

    LocalRewardGenerator _rewards;
    std::set<std::string> _completedNodeIds;
    int _level = 1;
    int _xp = 0;
    int _itemsReceived = 0;
};
