#include "arena/TestBattle.h"
#include "look/teams/TeamColorScriptable.h"
#include "sim/events/PlayerEvents.h"
#include "sim/players/SimTeam.h"
#include <gtest/gtest.h>

using namespace QvSim;

struct Teams : testing::Test, TestBattle {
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
    EXPECT_EQ(teams.GetFirstEnemySimTeam(TeamNumber::HomeTeam), teams.GetSimTeam(2));
    EXPECT_TRUE(Local().Player.Loadout.WorkerData) << "everybody has the usual worker";
}

TEST_F(Teams, MeetAFriendWhoComesInByNetwork)
{
    Begin();
    auto& players = Services.Get<ArenaPlayerSpawnHandler>();
    players.ExpectNetworkPlayer(2, Player(TeamNumber::HomeTeam));
    SimCommand_SpawnNetworkPlayer order;
    order.PlayerNumber = 1;
    order.NetworkPlayerNumber = 2;
    Battle.Order(order);
    Battle.PlayFrame();
    for (const SimEvent* event : World().Events.AllEvents())
        if (const auto* arrival = event->As<NetworkPlayerSpawnedEvent>())
            players.IntroduceNetworkPlayer(*arrival);

    ASSERT_EQ(TestBattle::Teams().ActiveArenaPlayers().size(), 3u);
    const ArenaPlayer& friendly = *TestBattle::Teams().GetArenaPlayer(3); // 2 is the opponent
    EXPECT_EQ(friendly.Player.CurrentTeam, Local().Player.CurrentTeam);
    EXPECT_FALSE(TestBattle::Teams().IsLocalPlayer(&friendly.Player));
}

TEST_F(Teams, RefuseWhatIsThereTwiceOrMissing)
{
    Begin();
    EXPECT_THROW(TestBattle::Teams().AddTeam({TeamNumber::HomeTeam, nullptr}), std::logic_error);
    EXPECT_THROW(TestBattle::Teams().AddTeam({3, nullptr}), std::logic_error);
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
