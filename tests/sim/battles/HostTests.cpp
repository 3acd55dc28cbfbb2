/*
 * Runs a host battle through orders and through network players who join, leave and return, then
 * writes it down and replays it. Field, MakePlayer and MakeMatch set up one human against one
 * computer, with places kept for a second human. The tests mostly use Give, which plays an order
 * in the very next frame; only the first goes through Order and its delay. A network player must
 * be announced with ExpectNetworkPlayer before an order can bring him in.
 */
#include "data/ContentFolder.h"
#include "data/maps/TileTypeEncoder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleFiles.h"
#include "sim/battles/Fixture.h"
#include "sim/battles/StateHash.h"
#include "sim/events/PlayerEvents.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/maps/MapData.h"
#include "sim/players/NetworkPlayers.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;

// How the host gives orders their frame, and what it does when humans come and go.
namespace
{
Data::ContentFolder& Content()
{
    // Made at first use and then shared, so the content is opened once for all tests.
    static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    return content;
}
const Data::QvDataLibrary& Library()
{
    static const std::unique_ptr<Data::QvDataLibrary> library = Data::LoadLibrary(Content());
    return *library;
}

// Two teams on an open field, which keeps a slot and a geyser for a second human.
std::shared_ptr<const MapData> Field()
{
    QvEd::SerializedMapData document{.width = 40, .depth = 12};
    document.tiles.assign(40 * 12, TileTypeEncoder::Encode(TileTerrainType::Path, {}, {}));
    document.nexii = {{{1, 6}, 1, {}}, {{38, 6}, 2, {}}};
    // One object serves for both slots: push_back copies it, so what is set afterwards changes
    // only the second.
    MODBuildSlot slot;
    slot.SetCoord({4, 4});
    slot.TeamNumber = 1;
    document.slots.push_back(slot);
    slot.SetCoord({4, 8});
    slot.MultiplayerOnly = true;
    document.slots.push_back(slot);
    MODResourceGeyser geyser;
    geyser.SetCoord({6, 6});
    geyser.TeamNumber = 1;
    geyser.MultiplayerOnly = true;
    document.resourcePatches.push_back(geyser);
    return MapData::Own(std::move(document));
}

EncounterSetup::PlayerSetup MakePlayer(int number, int team, PlayerType type = PlayerType::HumanPlayer)
{
    BattlePlayer player;
    player.Gorvald = {"gorvald_boots", 3};
    player.Slugs = {{"slug_zoomer", 2}};
    EncounterSetup::PlayerSetup setup{.PlayerNumber = number, .TeamNumber = team, .Type = type};
    setup.Loadout = LoadoutFromRecords(player, Library());
    setup.StartingPlayerConditions.StartingEnergy = 100;
    return setup;
}

EncounterSetup MakeMatch()
{
    EncounterSetup match{.MapData = Field(), .Teams = {1, 2}, .OrderDelay = 10, .AdmitsNetworkPlayers = true};
    match.Alliances.AddDeclaredBelligerent(1, 2, true);
    match.Players = {MakePlayer(1, 1), MakePlayer(2, 2, PlayerType::AI)};
    // Counts once a second human has joined: 5 energy then become 10.
    match.Players[1].StartingPlayerConditions.MultiplayerEnergyMultiplier = 2;
    return match;
}

template <class Order>
Order About(int networkPlayer, int player = 1)
{
    // The first number is that of the person on the network, the second that of a player in the
    // battle; the two need not be equal.
    Order order;
    order.PlayerNumber = player;
    order.NetworkPlayerNumber = networkPlayer;
    return order;
}

struct Match : testing::Test {
    int Slots() { return World().Querier->Bases.GetNumTowerSlots(FactionSpecifier::AlliesOf(1), false); }
    SimWorld& World() { return Host.World(); }
    SimPlayer* Player(int number) { return World().Players->TryGetPlayer(number); }
    // Goes round the order delay, and plays a frame even if the order is refused.
    void Give(const SimCommand& order)
    {
        Host.OrderAt(Host.Frame + 1, order);
        Host.PlayFrame();
    }
    Battle Host{MakeMatch(), Library()};
};
} // namespace

TEST_F(Match, OrdersActWhenEveryDeviceHasThem)
{
    SimCommand_BuildUnitTower order;
    order.PlayerNumber = 1;
    order.SlotId = World().Querier->Bases.GetNearestTowerSlot({}, 1, {}, false)->Ref.GlobalId;
    order.SlugRefId = "slug_zoomer";
    Host.PlayFrame();
    // Given after frame 1 with a delay of 10, the order belongs to frame 11. PlayFrame returns
    // false when the next frame lies beyond LastKnownFrame, so the host halts at 10 with the order
    // still waiting.
    Host.Order(order);
    Host.LastKnownFrame = 10;
    while (Host.PlayFrame())
        ;
    EXPECT_EQ(Host.Frame, 10) << "later frames wait for orders of others";
    EXPECT_TRUE(Host.PlayedOrders().empty());
    Host.LastKnownFrame = 11;
    EXPECT_TRUE(Host.PlayFrame());
    EXPECT_EQ(Host.PlayedOrders().size(), 1u);
    EXPECT_EQ(Slots(), 0);
    EXPECT_FALSE(Host.OrderAt(11, order)) << "that frame is over";
}

TEST_F(Match, AFriendBringsWhatTheMapKeepsForTwo)
{
    Give(About<SimCommand_SpawnNetworkPlayer>(2));
    EXPECT_TRUE(Host.PlayedOrders().back().WasRefused) << "nobody knows what he brings";
    EXPECT_EQ(Slots(), 1);

    // Number 0 leaves the choice to the battle, which gives 3, as 1 and 2 are taken.
    EncounterSetup::PlayerSetup friendly = MakePlayer(0, 1);
    Host.ExpectNetworkPlayer(2, friendly);
    friendly.StartingPlayerConditions.StartingEnergy = 9999;
    Host.ExpectNetworkPlayer(2, friendly);
    EXPECT_EQ(World().NetworkPlayers->NumberInBattle(2), PlayerNumber::None) << "player 2 is somebody else";
    Give(About<SimCommand_SpawnNetworkPlayer>(2));
    ASSERT_TRUE(Player(3));
    EXPECT_EQ(World().NetworkPlayers->NumberInBattle(2), 3);
    EXPECT_EQ(Player(3)->Energy, 100) << "the first word counts";
    EXPECT_EQ(Slots(), 2);
    EXPECT_EQ(World().Managers.ResourceGeysers->Table.Count(), 1);
    const Fixed before = Player(2)->Energy;
    Player(2)->ReceiveEnergy(5);
    EXPECT_EQ(Player(2)->Energy - before, 10) << "the opponent earns more against two";
}

TEST_F(Match, WhoLeavesAndReturnsKeepsHisPlayer)
{
    Host.ExpectNetworkPlayer(2, MakePlayer(0, 1));
    Give(About<SimCommand_ConvertPlayerToAI>(2));
    EXPECT_FALSE(Player(2)->AI) << "who is not there yet can't leave, and the opponent is not meant";
    Give(About<SimCommand_SpawnNetworkPlayer>(2));
    Give(About<SimCommand_ConvertPlayerToAI>(2));
    EXPECT_TRUE(Player(3)->AI);
    SimCommand_ConvertPlayerToAI unknown = About<SimCommand_ConvertPlayerToAI>(2);
    unknown.AIStrategyIndex = 10000;
    Give(unknown);
    EXPECT_TRUE(Host.PlayedOrders().back().WasRefused);
    // The same order that brought him in now gives him back player 3 instead of adding a fourth.
    Give(About<SimCommand_SpawnNetworkPlayer>(2));
    EXPECT_FALSE(Player(3)->AI);
    EXPECT_EQ(World().Players->AllPlayers().size(), 3u);

    Give(About<SimCommand_DespawnNetworkPlayer>(2, 3));
    // Leaving may take a while, so the result is looked at only after 200 frames.
    for (int i = 0; i < 200; ++i)
        Host.PlayFrame();
    EXPECT_FALSE(World().Querier->Bases.TryGetGorvald(3)) << "sent away for good";
}

// A match in which everybody comes and goes, written down and played again.
TEST_F(Match, IsWrittenDownWithAllWhoCameIn)
{
    Host.ExpectNetworkPlayer(2, MakePlayer(0, 1));
    Give(About<SimCommand_SpawnNetworkPlayer>(2));
    Give(About<SimCommand_ConvertPlayerToAI>(2));
    // Begins with frame 3, since the two orders above took frames 1 and 2.
    std::vector<std::uint64_t> hashes;
    for (int i = 0; i < 600; ++i) {
        Host.PlayFrame();
        hashes.push_back(StateHash(World()));
    }
    // Written after the frames are played, so that the file holds the orders given on the way and
    // the network player who came in.
    const std::string text = WriteJson(ToBattleFile(Host));
    const Result<BattleFile> file = ReadJson<BattleFile>(text, text.size());
    ASSERT_TRUE(file) << file.Why();
    // Nobody is announced to this battle: what the second human brings has to come out of the
    // file.
    Battle again(*file, Content(), Library());
    // Frames 1 and 2 have no hash, so they are played first to line the two battles up.
    again.PlayFrame();
    again.PlayFrame();
    for (const std::uint64_t hash : hashes) {
        again.PlayFrame();
        ASSERT_EQ(StateHash(again.World()), hash) << "frame " << again.Frame;
    }
}
