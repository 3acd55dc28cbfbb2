/*
 * Plays battles between two devices, ann as host and ben as friend, in one process over a
 * VirtualNetwork, and checks that both simulate the same thing. Time moves by hand in steps of a
 * fifteenth of a second: the network advances first, then each player updates his connection and
 * ticks his battle, the host before the friend. Orders go in through Online, and their effects are
 * read from Fight on the side under test. The host is player 1 in the battle; the friend is
 * network player 2 but player 3 in the battle. One test does without the network and drives Battle
 * objects directly.
 */
#include "base/Log.h"
#include "base/TestFolder.h"
#include "online/connection/VirtualNetwork.h"
#include "party/BattlingPlayer.h"
#include "sim/managers/GorvaldManager.h"

#include <cstdlib>

namespace
{
// One match on a bad network, with a friend who comes late, falls out and returns with another loadout. Gives how many
// frames both devices have seen.
int PlayMatch(int seed)
{
    // Everything random in the match comes from the seed, so the same seed gives the same draws.
    // An additional draw anywhere shifts all later ones and makes another match of each known
    // seed.
    SeededRandom random(seed);
    const auto log = Log::Position();
    // A braced list is evaluated from left to right, so these three draws keep their order. The
    // delay stays below a quarter of a second and the loss below 8 percent.
    VirtualNetwork network(seed, {random.NextUnit() * 0.25, random.NextUnit() * 0.1, random.NextUnit() * 0.08});
    Player host("ann"), friendly("ben");
    host.Network.StartHost(network.Host("ann"));
    const int joinsAt = static_cast<int>(random.NextUnit() * 200);
    // He joins at frame 199 at the latest and breaks off 100 to 399 frames later, so by frame 598.
    // That leaves at least 300 of the 900 frames for his return.
    const int breaksAt = joinsAt + 100 + static_cast<int>(random.NextUnit() * 300);
    int compared = 0;
    std::size_t seen = 0;
    for (int frame = 0; frame < 900; ++frame) {
        network.Advance(1.0 / 15);
        for (Player* player : {&host, &friendly}) {
            player->Network.Update(1.0 / 15);
            const bool isInParty =
                player->Directory.OwnPlayerCommunicator.Value() && player->Directory.HostCommunicator();
            // Only the friend is taken out of his battle when the party is gone. He enters when
            // the host is online, and as the host comes first in this loop, both may enter in the
            // same frame.
            if (!isInParty && player == &friendly)
                player->Leave();
            else if (isInParty && !player->Online && (player == &host || host.Online))
                player->Enter(3 + frame / 300);
            player->Tick();
            // The draw is made only for a player who is online, so the sequence of random numbers
            // also depends on when each one enters.
            if (player->Online && random.NextUnit() < 0.05)
                player->GiveSomeOrder(random);
        }
        // This serves both the first join and the return: after the break he is no longer
        // listening, and the next pass through here connects him again.
        if (frame >= joinsAt && !friendly.Network.IsListening())
            friendly.Network.StartClient(network.Join("ben"));
        if (frame == breaksAt)
            network.Break("ben");
        // With no hashes yet this wraps around to the largest value. It does no harm, as the next
        // line tests for emptiness before anything is indexed.
        const std::size_t last = friendly.Hashes.size() - 1;
        // A frame is compared only once the host has it too, and only when the friend's newest one
        // has changed. The exchange comes last on purpose: while the host is behind, seen keeps
        // its old value and the frame gets another chance. As seen starts at 0, a lone first hash
        // is passed over.
        if (friendly.Hashes.empty() || last >= host.Hashes.size() || std::exchange(seen, last) == last)
            continue;
        ++compared;
        if (friendly.Hashes[last] != host.Hashes[last]) {
            ADD_FAILURE() << "seed " << seed << ": the devices differ in frame " << last;
            return compared;
        }
    }
    // Equal hashes would prove little if the friend had stayed outside, so he must be in the
    // battle at the end, and more than five orders must have been carried out.
    EXPECT_NE(host.Fight->World().NetworkPlayers->NumberInBattle(2), PlayerNumber::None) << "seed " << seed;
    const auto& orders = host.Fight->PlayedOrders();
    EXPECT_GT(std::ranges::count(orders, false, &ScheduledOrder::WasRefused), 5) << "seed " << seed;
    for (const Log::Line& line : Log::Since(log))
        EXPECT_EQ(line.Text.find("is over"), std::string::npos) << "seed " << seed << ": " << line.Text;
    return compared;
}

// Two devices whose connection holds.
struct Pair {
    // Without variation or loss, and with a fixed seed, the tests below can count on exact numbers
    // of ticks.
    explicit Pair(double delay = 0) : Network(1, {delay, 0, 0})
    {
        Host.Network.StartHost(Network.Host("ann"));
        Friend.Network.StartClient(Network.Join("ben"));
    }
    void Begin() // their match
    {
        // The three ticks give the party time to come about, and the host enters first, as the
        // friend's battle follows his.
        Pass(3);
        Host.Enter(3);
        Friend.Enter(3);
    }
    // Fifteen ticks are one second, so Pass(60) is four seconds of battle.
    void Pass(int ticks)
    {
        for (; ticks > 0; --ticks) {
            Network.Advance(1.0 / 15);
            for (Player* player : {&Host, &Friend}) {
                player->Network.Update(1.0 / 15);
                player->Tick();
            }
        }
    }

    // Declared before the players, so it is built before them and destroyed after them, while they
    // hold connections that it gave out.
    VirtualNetwork Network;
    Player Host{"ann"}, Friend{"ben"};
};

TEST(OnlineBattles, GoOnWithoutTheHost)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    ASSERT_EQ(friendly.Fight->World().NetworkPlayers->NumberInBattle(2), 3);
    host.Network.Shutdown();
    pair.Pass(1);
    // Taken one tick after the host has gone. Fifteen more ticks must bring exactly fifteen
    // frames, so a friend who first waited for the host, or played more slowly, would fall short.
    const std::int64_t frame = friendly.Fight->Frame;
    pair.Pass(15);
    EXPECT_TRUE(friendly.Online->IsAlone());
    EXPECT_EQ(friendly.Fight->Frame, frame + 15) << "at once, and at full speed";
    SeededRandom random(1);
    friendly.GiveSomeOrder(random);
    // Counts the orders in the friend's record that carry the battle number 3, which is his own.
    const auto ordersOfBen = [&] {
        return std::ranges::count(friendly.Fight->PlayedOrders(), 3,
                                  [](const ScheduledOrder& order) { return BaseOf(order.Command).PlayerNumber; });
    };
    const auto before = ordersOfBen();
    pair.Pass(12);
    EXPECT_GT(ordersOfBen(), before);
}

// The host gives up, or loses his connection: nobody has to wait for anybody.
TEST(OnlineBattles, GoOnForBothWhenTheyPart)
{
    for (const bool givesUp : {true, false}) {
        Pair pair;
        Player &host = pair.Host, &friendly = pair.Friend;
        pair.Begin();
        int timesToldOfHost = 0;
        friendly.Online->OnHostGaveUp.Subscribe([&] { ++timesToldOfHost; });
        pair.Pass(60);
        if (givesUp)
            host.Online->Forfeit();
        else
            host.Network.Shutdown(true);
        pair.Pass(30);
        EXPECT_TRUE(friendly.Online->IsAlone());
        // The flag counts as 1 or 0 here: the friend is told exactly once of a host who gives up,
        // and not at all when the connection is lost.
        EXPECT_EQ(timesToldOfHost, givesUp);
        // The communicator is looked at only after a forfeit, when the connection still stands.
        EXPECT_FALSE(givesUp && friendly.Directory.HostCommunicator()->IsReady()) << "nobody can come in any more";
        // A host who gave up is still connected, so he is not alone and no computer takes over
        // player 3 on his device. After a lost connection each side is alone and has a computer in
        // the other's place.
        EXPECT_EQ(host.Online->IsAlone(), !givesUp);
        EXPECT_TRUE(friendly.Fight->World().Players->TryGetPlayer(1)->AI);
        EXPECT_EQ(host.Fight->World().Players->TryGetPlayer(3)->AI != nullptr, !givesUp);
    }
}

TEST(OnlineBattles, GoOnWithAnyMindForWhoHasGone)
{
    for (const int minds : {0, 1}) {
        // A copy of its own, so that the changed recipes do not reach other tests. It is declared
        // before the pair because both players keep a pointer to it until they are destroyed.
        Data::QvDataLibrary content = Library();
        content.AiRecipes = {};
        if (minds > 0)
            content.AiRecipes.Add("ai_rusher", Library().AiRecipes.TryGet("ai_rusher"));
        Pair pair;
        pair.Host.Content = pair.Friend.Content = &content;
        pair.Begin();
        pair.Pass(60);
        pair.Friend.Network.Shutdown(true);
        pair.Pass(30);
        // About 90 ticks have passed since the start. More than 75 frames show that the battle did
        // not stop when the friend went, even with no recipe to put in his place.
        EXPECT_GT(pair.Host.Fight->Frame, 75);
        EXPECT_EQ(pair.Host.Fight->World().Players->TryGetPlayer(3)->AI != nullptr, minds > 0);
    }
}

// Who has just come back gives an order while one of the computer that played for him is under way. He is heard sooner
// on one device than on the other.
TEST(OnlineBattles, DoNotDependOnWhenAnOrderIsHeard)
{
    const auto& minds = Library().AiRecipes.AllPairs();
    SimCommand_ConvertPlayerToAI leaves;
    leaves.PlayerNumber = leaves.NetworkPlayerNumber = 1;
    // The command names a strategy by its position in the library's list, so the index is worked
    // out from there and stays right when recipes are added before this one.
    leaves.AIStrategyIndex = static_cast<int>(
        std::ranges::find(minds, "ai_twin", [](const auto& mind) { return mind.first; }) - minds.begin());
    // Plays 400 frames with a computer in place of player 1 from frame 1 on. The order is entered
    // when the battle reaches heardAfter, but acts in its own frame, so only the moment of hearing
    // differs between runs.
    const auto play = [&](const std::optional<ScheduledOrder>& order, std::int64_t heardAfter) {
        auto battle = std::make_unique<Battle>(Request(), Library());
        battle->OrderAt(1, leaves);
        while (battle->Frame < 400) {
            if (order && battle->Frame == heardAfter)
                battle->OrderAt(order->Frame, order->Command);
            battle->PlayFrame();
        }
        return battle;
    };
    const auto withoutHim = play({}, 0);
    // The first run serves to find a frame in which the computer gives an order. His own is then
    // placed in that same frame, where the two can get in each other's way.
    const auto thought = std::ranges::find(withoutHim->PlayedOrders(), true, &ScheduledOrder::IsFromOpponent);
    ASSERT_NE(thought, withoutHim->PlayedOrders().end());
    ScheduledOrder his = *thought;
    // If the computer's first order were of another kind, std::get would throw and the test would
    // fail here.
    std::get<SimCommand_MoveGorvaldToNexus>(his.Command).Pos = RawPositionData::From({4, 4}); // and not where it thinks
    // Heard at the very start in one run, and one frame before it acts in the other. The battles
    // are temporaries that live until the whole comparison is done, so both worlds are still there
    // for the hashes.
    EXPECT_EQ(FullStateHash(play(his, 0)->World()), FullStateHash(play(his, his.Frame - 1)->World()));
}

// The party stands while its battles end, each without a word.
TEST(OnlineBattles, KeepOutOfTheNextOne)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    // The host drops his battle without a forfeit while his connection stays up, so the friend has
    // to find out for himself that nobody leads him any more.
    host.Online.reset();
    pair.Pass(30);
    ASSERT_TRUE(friendly.Online->IsAlone());

    host.Enter(3);
    EXPECT_EQ(host.Directory.HostCommunicator()->ResimulationHelper().RecordedCommandList().Count(), 0u)
        << "orders of the last one would act again";
    const auto log = Log::Position();
    for (int tick = 0; tick < 60; ++tick) {
        pair.Pass(1);
        // The host fills his new battle with orders while the friend is still in the old one. None
        // of them may make either device log anything.
        host.Online->Order(SimCommand_SpawnUnitGroup());
    }
    // The message is put together only when the check fails, so front() is not called on an empty
    // list.
    EXPECT_TRUE(Log::Since(log).empty()) << "the other one is in another battle: " << Log::Since(log).front().Text;

    host.Online.reset();
    friendly.Online.reset();
    host.Enter(3);
    pair.Pass(1);
    friendly.Enter(3);
    // Checked after every tick, as a frame number left over from the last battle would put the
    // friend ahead of the host right after he enters, and might be evened out later.
    for (int tick = 0; tick < 60; ++tick) {
        pair.Pass(1);
        ASSERT_LE(friendly.Fight->Frame, host.Fight->Frame) << "he goes by the last battle's clock";
    }
    ASSERT_EQ(friendly.Fight->World().NetworkPlayers->NumberInBattle(2), 3);
    friendly.Online.reset();
    pair.Pass(30);
    EXPECT_TRUE(host.Fight->World().Players->TryGetPlayer(3)->AI) << "or he would stand about";
}

// However far behind a friend's device is by then.
TEST(OnlineBattles, EndInTheSameFrame)
{
    for (const int ticksLate : {0, 3, 8, 30}) {
        Pair pair;
        pair.Begin();
        int ticksLost = 0;
        for (Player* player : {&pair.Host, &pair.Friend})
            player->Online->PlayFrame = [&, player](bool) {
                Battle& battle = *player->Fight;
                // The count goes up and the comparison with 0 gives false, so no frame is played.
                // With ticksLate at 3 the friend stands in frame 100 for three calls and goes on
                // at the fourth.
                if (player == &pair.Friend && battle.Frame == 100 && ticksLost < ticksLate)
                    return ++ticksLost < 0;
                // Both devices bring the nexus down in frame 100 of their own battle, however late
                // they get there, so the two simulations stay alike.
                if (battle.Frame == 100) {
                    battle.World().Events.ClearEvents(); // or the next frame does, and nobody hears of the fall
                    battle.World().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
                }
                return battle.PlayFrame();
            };
        // Enough for the 100 frames before the fall, the longest delay of 30 ticks and some time
        // to catch up.
        pair.Pass(150);
        EXPECT_TRUE(pair.Friend.Fight->IsOver()) << ticksLate;
        EXPECT_EQ(pair.Friend.Fight->Frame, pair.Host.Fight->Frame) << ticksLate;
    }
}

// He has other items by then, but the battle has begun with the first ones.
TEST(OnlineBattles, AreTheSameForWhoReturnsWithOtherItems)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    // He leaves the battle only; his connection stays, so the new loadout reaches the party before
    // he enters again.
    friendly.Leave();
    Network_PlayerLoadout other;
    other.Value.Gorvald = {.Category = Data::ItemCategoryType::Gorvald, .Level = 9, .ResId = "gorvald_boots"};
    friendly.Directory.OwnPlayerCommunicator.Value()->PlayerInformation().SetLoadOut(other);
    pair.Pass(10);
    friendly.Enter(9);
    pair.Pass(60);
    // He had played some 60 frames when he left, so more than 100 are reached only if he really
    // plays on after his return.
    ASSERT_GT(friendly.Hashes.size(), 100u);
    EXPECT_EQ(friendly.Hashes.back(), host.Hashes[friendly.Hashes.size() - 1]);
}

// What the host has said of both battles comes at once.
TEST(OnlineBattles, AreNotMistakenForTheNextOne)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    host.Online.reset();
    host.Enter(3);
    // Only the host's side is updated here. What he sends of the old battle's end and of the new
    // one, with 30 orders in it, waits until the friend's first update in Pass.
    for (int tick = 0; tick < 30; ++tick) {
        pair.Network.Advance(1.0 / 15);
        host.Network.Update(1.0 / 15);
        host.Tick();
        host.Online->Order(SimCommand_SpawnUnitGroup());
    }
    const std::size_t orders = friendly.Fight->PlayedOrders().size();
    pair.Pass(30);
    EXPECT_TRUE(friendly.Online->IsAlone()) << "or he waits for a host who never comes";
    // Exactly one more: the change to a computer. None of the 30 orders from the new battle may
    // count in the old one.
    EXPECT_EQ(friendly.Fight->PlayedOrders().size(), orders + 1) << "a computer stands in for the host";
}

TEST(OnlineBattles, TakeNobodysOrdersForAnothers)
{
    Pair pair;
    pair.Begin();
    pair.Pass(60);
    // It carries the host's number and goes straight through the communicator, past Online->Order.
    // The host has to enter it under the number of whoever sent it, which is 3.
    SimCommand_SpawnUnitGroup forged;
    forged.PlayerNumber = 1;
    pair.Friend.Directory.HostCommunicator()->SendMessageToServerServerRpc(std::string(CommandName(forged)),
                                                                           WriteCommand(forged));
    pair.Pass(15);
    EXPECT_EQ(BaseOf(pair.Host.Fight->PlayedOrders().back().Command).PlayerNumber, 3) << "the sender's own";

    pair.Friend.Network.Shutdown(true);
    pair.Pass(30);
    EXPECT_TRUE(pair.Host.Fight->World().Players->TryGetPlayer(3)->AI) << "a computer plays on for him";
}

// A changed game may order it for his friend's, too.
TEST(OnlineBattles, LetEverybodySellHisOwnTowersAlone)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    // Towers are counted in the host's world for both players, so each Pass must be long enough
    // for the friend's orders to act there.
    const BaseQuerier& bases = host.Fight->World().Querier->Bases;
    const auto towersOf = [&](int player) { return bases.GetUnitTowers(player).Count(); };
    const auto sell = [&](Player& seller, int owner) {
        for (const UnitTower& tower : bases.GetUnitTowers(owner)) {
            SimCommand_SellSlugTower order;
            order.TowerId = tower.Ref.GlobalId;
            seller.Online->Order(order);
        }
        pair.Pass(15);
    };
    SimCommand_BuildUnitTower build;
    build.SlugRefId = "slug_zoomer";
    // One after the other, with time between: the second search for a slot has to find the first
    // tower standing, or both would ask for the same slot.
    for (Player* player : {&host, &friendly}) {
        build.SlotId = bases.GetNearestTowerSlot({}, 1, {}, false)->Ref.GlobalId;
        player->Online->Order(build);
        pair.Pass(30);
    }
    // Each tries to sell the other's tower, and both towers must remain.
    sell(host, 3);
    sell(friendly, 1);
    EXPECT_EQ(towersOf(1), 1);
    EXPECT_EQ(towersOf(3), 1);

    friendly.Leave();
    // Each round is one second, so the computer has up to two minutes to build a second tower, and
    // the loop ends as soon as it stands.
    for (int seconds = 0; seconds < 120 && towersOf(3) < 2; ++seconds)
        pair.Pass(15);
    ASSERT_GT(towersOf(3), 1) << "a computer builds for him";
    friendly.Enter(3);
    pair.Pass(60);
    sell(host, 1);
    // What the computer built in his absence is his as well, so he can sell all of it.
    sell(friendly, 3);
    EXPECT_EQ(towersOf(1), 0);
    EXPECT_EQ(towersOf(3), 0);
}

// Two friends who press at once see the same step: whoever comes second keeps his energy.
TEST(OnlineBattles, SellEachUpgradeOnce)
{
    Pair pair;
    Player &host = pair.Host, &friendly = pair.Friend;
    pair.Begin();
    pair.Pass(60);
    const Nexus& nexus = *host.Fight->World().Querier->Bases.TryGetNexus(TeamNumber::HomeTeam);
    SimCommand_UpgradeResourceNexus upgrade;
    upgrade.NexusId = nexus.Ref.GlobalId;
    struct Case {
        Player &First, &Second;
        int TicksBetween;
    };
    int rank = 0;
    // First both press in the same tick, then the friend follows eight ticks after the host, a
    // little over half a second. Two orders must give one level each time, so the rank goes to 1
    // and then to 2.
    for (const Case& c : {Case{friendly, host, 0}, Case{host, friendly, 8}}) {
        c.First.Online->Order(upgrade);
        pair.Pass(c.TicksBetween);
        c.Second.Online->Order(upgrade);
        pair.Pass(40);
        EXPECT_EQ(nexus.Upgrades.NumLevelsUpgraded, ++rank);
    }
    // A single order after the last step has been seen brings the third level, so repeated
    // upgrades are not refused as such.
    host.Online->Order(upgrade);
    pair.Pass(40);
    EXPECT_EQ(nexus.Upgrades.NumLevelsUpgraded, ++rank) << "who has seen a step can have the next one";
}

// Whoever shows an order before it acts has to know for how long, however far away the host is.
TEST(OnlineBattles, TellWhenEachOrderActs)
{
    for (const double delay : {0.0, 0.1, 0.4, 1.0}) {
        Pair pair(delay);
        // With a delay of one second these four seconds are just enough for two round trips before
        // anybody enters.
        pair.Pass(60);
        pair.Begin();
        pair.Pass(120);
        for (Player* player : {&pair.Host, &pair.Friend}) {
            OnlineBattle& online = *player->Online;
            const int me = player == &pair.Host ? 1 : 3;
            SimCommand_BuildUnitTower build;
            build.SlotId = player->Fight->World().Querier->Bases.GetNearestTowerSlot({}, 1, {}, false)->Ref.GlobalId;
            build.SlugRefId = "slug_zoomer";
            online.Order(SimCommand_SpawnGorvald()); // which no player may
            online.Order(build);
            // Orders are numbered from 1 in the order they were given, refused ones included.
            // After these two calls, this is the number of the tower and the one before it that of
            // the refused order.
            const int order = online.OrdersGiven();
            const auto towers = [&] { return player->Fight->World().Querier->Bases.GetUnitTowers(me).Count(); };
            int ticks = 0;
            for (; towers() == 0 && ticks < 60; ++ticks) {
                // Until the tower stands, the frame is either not known yet or still ahead. A
                // frame already reached without a tower would mean that the player was told too
                // early a moment.
                const auto frame = online.FrameOfOrder(order);
                ASSERT_TRUE(!frame || player->Fight->Frame < *frame) << "given up too early, delay " << delay;
                pair.Pass(1);
            }
            EXPECT_EQ(online.FrameOfOrder(order), player->Fight->Frame) << delay;
            // An order not yet answered has no value at all, which does not equal 0, so this also
            // checks that the refusal has arrived.
            EXPECT_EQ(online.FrameOfOrder(order - 1), 0) << "refused";
            pair.Pass(60); // until the friend sees this slot taken
        }
    }
}

TEST(OnlineBattles, CarryOutWhatTheHostHasNotAnswered)
{
    Pair pair(0.5);
    pair.Pass(60);
    pair.Begin();
    pair.Pass(120);
    pair.Friend.Online->Order(SimCommand_SpawnUnitGroup());
    // The order needs half a second to reach the host, who is gone before that. The friend must
    // carry it out on his own, in the very frame that FrameOfOrder names.
    pair.Host.Network.Shutdown(true);
    pair.Pass(60);
    ASSERT_TRUE(pair.Friend.Online->IsAlone());
    EXPECT_EQ(pair.Friend.Online->OrdersGiven(), 1);
    const auto& played = pair.Friend.Fight->PlayedOrders();
    EXPECT_TRUE(std::ranges::any_of(played, [&](const ScheduledOrder& order) {
        return std::holds_alternative<SimCommand_SpawnUnitGroup>(order.Command) &&
               order.Frame == pair.Friend.Online->FrameOfOrder(1);
    }));
}

TEST(OnlineBattles, GiveNobodyASecondGorvald)
{
    Pair pair;
    pair.Begin();
    pair.Pass(60);
    const auto gorvalds = [&] { return pair.Host.Fight->World().Managers.Gorvalds->Table.Count(); };
    const int before = gorvalds();
    // Without this the later comparison would also hold for an empty table.
    ASSERT_GT(before, 0);
    for (int i = 0; i < 40; ++i)
        pair.Friend.Online->Order(SimCommand_SpawnGorvald());
    pair.Pass(15);
    EXPECT_EQ(gorvalds(), before) << "and none would be left for those who fall";
}

TEST(OnlineBattles, SendAwayWhoComesAndGoesWithoutEnd)
{
    Pair pair;
    pair.Begin();
    pair.Pass(60);
    // Each round he leaves and reports for the match again, one tick apart. The loop ends early
    // when the host cuts him off, and 300 rounds are more than the record may hold below.
    for (int i = 0; i < 300 && pair.Friend.Network.IsListening(); ++i) {
        pair.Friend.Session->SetLocalState(MPPlayerState::PlayerLeft);
        ControlEvent_StartMatch start;
        start.NetworkPlayerNumber = 2;
        pair.Friend.Session->SendEvent(ControlEvent_StartMatch::EventName, start);
        pair.Pass(1);
    }
    EXPECT_EQ(pair.Host.Directory.Find(2), nullptr);
    EXPECT_LT(pair.Host.Fight->PlayedOrders().size(), 250u) << "or the record is full, and nobody's orders count";
}

TEST(OnlineBattles, PassOverFramesThatNoMatchHas)
{
    Pair pair;
    pair.Begin();
    pair.Pass(60);
    const std::int64_t frame = pair.Friend.Fight->Frame;
    SimCommand_SpawnUnitGroup order;
    order.PlayerNumber = 1;
    // The extreme values are where sums and differences of frames would overflow. Each is sent
    // both with an order and as a heartbeat.
    for (const std::int64_t sentAt :
         {std::numeric_limits<std::int64_t>::max(), std::numeric_limits<std::int64_t>::min()}) {
        order.SentAtFrame = sentAt;
        const SimCommand sent = order;
        pair.Host.Directory.HostCommunicator()->ResimulationHelper().RecordCommands(std::string(CommandName(sent)),
                                                                                    WriteCommand(sent));
        pair.Host.Directory.Find(2)->SyncHelper().ReceiveHeartbeatClientRPC(sentAt);
        pair.Pass(15);
    }
    // Two rounds of 15 ticks, so 30 frames: the friend neither jumped ahead nor stood still.
    EXPECT_EQ(pair.Friend.Fight->Frame, frame + 30);
}

TEST(OnlineBattles, GoOnWithoutWhoBringsWhatNobodyKnows)
{
    Pair pair;
    Player &host = pair.Host, &stranger = pair.Friend;
    for (int tick = 0; tick < 60; ++tick) {
        pair.Pass(1);
        if (tick == 3)
            stranger.Enter(3, "gorvald_of_mine");
        // Entering comes after the tick, so 49 of the 60 ticks are left to the host, and more than
        // 45 frames mean that the stranger hardly held him up.
        if (tick == 10) // who announced himself before is let in now
            EXPECT_NO_THROW(host.Enter(3));
        if (tick == 40)
            stranger.Online->Order(SimCommand_SpawnUnitGroup());
    }
    EXPECT_GT(host.Fight->Frame, 45);
    EXPECT_EQ(host.Fight->World().NetworkPlayers->NumberInBattle(2), PlayerNumber::None);
    EXPECT_TRUE(host.Directory.HostCommunicator()->ResimulationHelper().RecordedCommandList().Items().empty());
}

// Energy out of nowhere, on one device alone.
TEST(OnlineBattles, NameTheFirstFieldThatDiffers)
{
    // Declared before the pair, so that it outlives both players.
    const NewPlayerFolder folder;
    Pair pair;
    const auto log = Log::Position();
    for (int tick = 0; tick < 150; ++tick) {
        if (tick == 3) {
            pair.Host.Enter(3);
            pair.Friend.Enter(3);
        }
        pair.Pass(1);
        if (tick == 60) {
            // Up to here the devices agree, so no report may exist. The change that follows is
            // made in the friend's world alone, past all orders.
            EXPECT_FALSE(std::filesystem::exists(folder + "/different_match.json"));
            pair.Friend.Fight->World().Players->TryGetPlayer(1)->Energy += 7;
        }
    }
    int told = 0;
    for (const Log::Line& line : Log::Since(log))
        told += line.Text.find("first difference is: Player 1.Energy") != std::string::npos;
    EXPECT_EQ(told, 2) << "on both devices";
    const auto file = Files::Read(folder + "/different_match.json");
    ASSERT_TRUE(file);
    EXPECT_NE(file->find("SpawnNetworkPlayer"), std::string::npos) << "it can be played again";
}

// MATCHES=1000 plays more of them; a seed that fails can be played again.
TEST(OnlineBattles, AreTheSameOnAllDevices)
{
    const char* wanted = std::getenv("MATCHES");
    // Stops at the first seed that fails, so that its messages are the last ones. More than 200
    // compared frames are asked for, as a match in which the two hardly met would pass without
    // showing anything.
    for (int seed = 1; seed <= (wanted ? std::atoi(wanted) : 20) && !HasFailure(); ++seed)
        EXPECT_GT(PlayMatch(seed), 200) << "seed " << seed;
}
} // namespace
