#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObjectManager.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

using namespace QvSim;

struct Battle : testing::Test, TestGame {
    Battle()
    {
        PlayUntil([this] { return Get<ArenaController>().HasStarted(); }, 10);
    }
    Nexus& NexusOf(TeamNumber team) { return *World().Querier->Bases.TryGetNexus(team); }
    void Fell(Nexus& nexus) { nexus.Body.ReceiveDamage({100000, 0, 0, 0, 0, 0}); }
};

TEST_F(Battle, EndsWithTheFirstNexusThatFalls)
{
    std::vector<GameSummary> summaries;
    Get<ArenaObservables>().GameOverAndEndSequenceFinished().Subscribe(
        [&summaries](const GameSummary& summary) { summaries.push_back(summary); });
    Fell(NexusOf(1));
    PlayUntil([this] { return Get<ArenaObservables>().IsGameOver().Value(); }, 1);
    Fell(NexusOf(2));
    Player.Wait(2.5);
    EXPECT_TRUE(summaries.empty()) << "its fall is shown first";
    Player.Wait(1);
    ASSERT_EQ(summaries.size(), 1u);
    EXPECT_EQ(summaries[0].Outcome.LocalGameOverReason, LocalGameOverReasonType::Loss);
}

TEST_F(Battle, StandsStillWhileThePauseMenuIsUp)
{
    const auto seconds = [this] { return Get<ArenaGameTimer>().ElapsedSecondsFloat(); };
    Get<ArenaObservables>().SetPauseMenuRaised(true);
    const float before = seconds();
    Player.Wait(1);
    EXPECT_EQ(seconds(), before);
    Get<ArenaObservables>().SetPauseMenuRaised(false);
    Player.Wait(1);
    EXPECT_NEAR(seconds(), before + 1, 0.15);
}
