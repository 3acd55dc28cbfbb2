#include "arena/TestBattle.h"
#include "look/teams/TeamColorScriptable.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/SimTeam.h"
#include <gtest/gtest.h>

using namespace QvSim;

struct Teams : testing::Test, TestBattle {
    int CountNetworkPlayers() const
    {
        int count = 0;
        for (const SimEvent* event : Simulation.World.Events.AllEvents())
            count += event->EventType == SimEventType::NetworkPlayerSpawned;
        return count;
    }
};

TEST_F(Teams, KnowWhoIsWho)
{
    EXPECT_EQ(TestBattle::Teams().LocalPlayer.Value(), nullptr);
    Begin();
    ArenaTeamManager& teams = TestBattle::Teams();
    EXPECT_EQ(Local().PlayerNumber(), 1);
    EXPECT_EQ(teams.ActiveArenaPlayers().size(), 2u);
    EXPECT_EQ(teams.LocalPlayerConfig(), &Request.InitialPlayerConfigs[0]);
    EXPECT_EQ(teams.LocalPlayerTeam()->TeamNumber, TeamNumber::HomeTeam);
    EXPECT_EQ(teams.TryGetFirstPlayer(TeamNumber::AwayTeam)->PlayerNumber, 2);
    EXPECT_EQ(teams.TryGetFirstPlayer(3), nullptr);
    EXPECT_TRUE(Local().Player.Loadout.WorkerData) << "everybody has the usual worker";
    EXPECT_EQ(CountNetworkPlayers(), 0);

    EXPECT_EQ(teams.GetFirstEnemySimTeam(TeamNumber::HomeTeam), nullptr);
    Simulation.World.Managers.TeamManager->Alliances.AddDeclaredBelligerent(1, 2, false);
    EXPECT_EQ(teams.GetFirstEnemySimTeam(TeamNumber::HomeTeam), teams.GetSimTeam(2));
}

TEST_F(Teams, TellWhenAnotherHumanComesIn)
{
    Begin();
    EXPECT_EQ(TestBattle::Teams().IntroducePlayerToGame(Player(TeamNumber::HomeTeam)), 3);
    EXPECT_EQ(CountNetworkPlayers(), 1);
}

TEST_F(Teams, RefuseWhatIsTakenOrMissing)
{
    Begin();
    ArenaTeamManager& teams = TestBattle::Teams();
    EXPECT_THROW(teams.AddTeam({TeamNumber::HomeTeam, nullptr}), std::logic_error);
    EXPECT_THROW(teams.IntroducePlayerToGame(Player(3)), std::logic_error);
    EXPECT_THROW(teams.IntroducePlayerToGame(Player(TeamNumber::HomeTeam, PlayerType::AI, 1)), std::logic_error);
    EXPECT_EQ(teams.ActiveArenaPlayers().size(), 2u);
}

TEST(TeamColors, FallBackToTheTeam)
{
    TeamColorScriptable colors;
    colors.HomePlayerColors.resize(2);
    EXPECT_EQ(&colors.GetPlayerColor(TeamNumber::HomeTeam, 2), &colors.HomePlayerColors[1]);
    EXPECT_EQ(&colors.GetPlayerColor(TeamNumber::HomeTeam, 3), &colors.GenericHomeTeamColors);
    EXPECT_EQ(&colors.GetPlayerColor(TeamNumber::AwayTeam, 1), &colors.GenericAwayTeamColors);
    EXPECT_THROW(colors.GetPlayerColor(TeamNumber::HomeTeam, 0), std::invalid_argument);
}
