#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "engine/container/Container.h"
#include <gtest/gtest.h>

struct BattleState : testing::Test {
    BattleState()
    {
        Services.Bind<ArenaGameTimer, IReadOnlyArenaGameTimer>().Instance(Timer);
        Services.Supply(State);
        State.GameOverAndEndSequenceFinished().Subscribe(
            [this](const GameSummary& summary) { Summaries.push_back(summary); });
    }
    Container Services;
    ArenaGameTimer Timer;
    ArenaObservables State;
    std::vector<GameSummary> Summaries;
};

TEST_F(BattleState, TheFirstEndingCounts)
{
    Timer.SetElapsedSeconds(12.5f);
    State.TryEndGame({LocalGameOverReasonType::Forfeit});
    State.TryEndGame({LocalGameOverReasonType::Victory});
    ASSERT_EQ(Summaries.size(), 1u);
    EXPECT_FALSE(Summaries[0].Outcome.LocalPlayerVictorious());
    EXPECT_EQ(Summaries[0].MatchElapsedSeconds, 12.5f);
}

TEST_F(BattleState, TheSummaryWaitsForMenuAndEndSequence)
{
    State.SetPauseMenuRaised(true);
    EXPECT_TRUE(State.IsSimPaused().Value());
    State.SetPerformingMatchEndSequence(true);
    State.TryEndGame({LocalGameOverReasonType::Victory});
    State.SetPauseMenuRaised(false);
    EXPECT_TRUE(Summaries.empty());
    State.SetPerformingMatchEndSequence(false);
    EXPECT_EQ(Summaries.size(), 1u);
    State.SetPauseMenuRaised(true);
    State.SetPauseMenuRaised(false);
    EXPECT_EQ(Summaries.size(), 1u) << "only once";
}

TEST_F(BattleState, TheClockTellsWholeSeconds)
{
    std::vector<int> seconds;
    Timer.ObservableIntegerElapsedSeconds().Subscribe([&seconds](int value) { seconds.push_back(value); });
    for (const float elapsed : {12.9f, 12.95f, 13.0f})
        Timer.SetElapsedSeconds(elapsed);
    EXPECT_EQ(seconds, (std::vector<int>{0, 12, 13}));
}

TEST(FixUtil, DropsTheHeightAndRoundsToTheBattlesSteps)
{
    EXPECT_EQ(FixUtil::ToVec3(65536, -131072), (Vector3{1, 0, -2}));
    const FixedVector2 place = FixUtil::FromVec3({0.1f, 5, -0.25f});
    EXPECT_EQ(place.X.Raw(), 6554);
    EXPECT_EQ(place.Y.Raw(), -16384);
}
