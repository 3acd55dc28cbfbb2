#include "engine/ProcessorTime.h"
#include "hud/FieldWatch.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/UnitTower.h"
#include "sim/players/FactionSpecifier.h"
#include "sim/players/PlayerList.h"

#include <gtest/gtest.h>

#include <cstdlib>

using namespace QvSim;

// Plays on one of four levels, at four sizes with and without a notch, in a way of its own, and opens a menu or a card
// every eight seconds. BATTLES=96 plays all of them, and SEE=1 leaves pictures.
namespace
{
constexpr int Levels[] = {7, 3, 9, 1};
constexpr Vector2 Sizes[] = {{1334, 750}, {2048, 1536}, {2400, 1080}, {1280, 720}};
constexpr double BattleSeconds = 150;
constexpr double FrameSeconds = 1.0 / 30;

struct CrowdedField : testing::TestWithParam<int> {
    int Number = GetParam();
    int Manner = Number / 32;
    Vector2 Size = Sizes[Number % 4];
    TestGame Game{"level_chapter1_stage" + std::to_string(Levels[Number / 4 % 4]), int(Size.X), int(Size.Y),
                  TestTeam::Full};
    int Looks = Manner;
    int Orders = 0;

    SimPlayer& Me() { return Game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    template <class Command>
    void Order(Command command)
    {
        command.PlayerNumber = Me().PlayerNumber.Value;
        Game.Get<Subject<UnscheduledLocalCommand>>().Publish({&Me(), command});
    }

    // Builds, trains, and sends them all from time to time.
    void GiveOrders()
    {
        ++Orders;
        const BaseQuerier& bases = Game.World().Querier->Bases;
        const SimPlayerLoadout& team = Me().Loadout;
        for (const TowerSlot& slot : bases.GetTowerSlots(FactionSpecifier::AlliesOf(1), false))
            if (Orders % 12 == 1)
                return Order(SimCommand_BuildUnitTower{
                    {}, slot.Ref.GlobalId, team.Slugs.All[(Orders + Manner) % team.Slugs.All.size()]->ResourceId});
            else if (Orders % 12 == 7)
                return Order(SimCommand_BuildDefenseTower{
                    {}, slot.Ref.GlobalId, team.Buildings.All[Orders % team.Buildings.All.size()]->ResourceId});
        for (const UnitTower& tower : bases.GetUnitTowers(Me().PlayerNumber))
            Order(SimCommand_QueueUnitToTrain{{}, tower.Ref.GlobalId});
        if (Orders % (4 + Manner) == 0) {
            SimCommand_SpawnUnitGroup send;
            send.Target = WaypointTargetData(bases.TryGetNexus(2)->Position);
            Order(send);
        }
    }

    void OpenSomething()
    {
        std::vector<Vector2> places;
        for (const TowerSlot& slot : Game.World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1)))
            places.push_back(Game.SeenAt(slot.Position));
        places.push_back(Game.SeenAt(Game.World().Querier->Bases.TryGetNexus(1)->Position));
        for (const char* row : {"Cards/Slugs", "Side/Towers", "Cards/Gorvald"})
            for (const auto& card : Game.Player.Find(row).Children())
                places.push_back(PixelArea(*card->Rect()).Center());
        Game.Player.Press(places[(Looks++ * 5) % places.size()]);
    }
};
} // namespace

TEST_P(CrowdedField, IsSeenBesideAllThatIsSaid)
{
    if (Number / 16 % 2)
        Game.Engine.Screen.SetSafeArea({Size.X * 0.05f, Size.Y * 0.03f, Size.X * 0.9f, Size.Y * 0.97f});
    ASSERT_TRUE(Game.WaitForBattle());
    Game.Play(2);
    FieldWatch watch(Game);
    std::vector<double> frames;
    double nextOrder = 3, nextLook = 8, close = BattleSeconds;
    for (double now = 0; now < BattleSeconds && !Game.Get<IReadOnlyArenaObservables>().IsGameOver().Value();
         now += FrameSeconds) {
        if (now > nextOrder) {
            GiveOrders();
            nextOrder += 4 + 5 * Manner;
        }
        if (now > nextLook) {
            OpenSomething();
            close = now + 3;
            nextLook += 8;
        }
        if (now > close) {
            Game.Player.Press({Size.X / 2, 4}); // on the ground
            close = BattleSeconds;
        }
        frames.push_back(MillisecondsOfFrame(Game.Engine, FrameSeconds));
        watch.Look(FrameSeconds);
        if (std::getenv("SEE") && int(now / 8 - 0.3) != int((now + FrameSeconds) / 8 - 0.3))
            Game.SavePicture("field_" + std::to_string(1000 + Number) + "_" + std::to_string(100 + int(now)));
    }
    std::ranges::sort(frames);
    std::printf("battle %d: covered %.1f s, jumps %d, short hints %d of %d, median frame %.2f ms, longest %.1f ms\n",
                Number, watch.SecondsCovered, watch.Jumps, watch.ShortHints, watch.Hints, frames[frames.size() / 2],
                frames.back());
    EXPECT_LT(watch.SecondsCovered, 0.5);
    EXPECT_LE(watch.Jumps, 1);
    EXPECT_LE(watch.ShortHints, std::max(2, watch.Hints / 5));
}

static int NumBattles()
{
    const char* wanted = std::getenv("BATTLES");
    return wanted ? std::atoi(wanted) : 2;
}
INSTANTIATE_TEST_SUITE_P(Battle, CrowdedField, testing::Range(0, NumBattles()));

// Prints what a frame costs while something is said in a crowd, and the longest one in which a plate comes. Each plate
// comes twice, so one frame that the machine has held up doesn't count.
TEST(CrowdedFieldOf220, CostsNoMoreWhereSomethingIsSaid)
{
    TestGame game("level_chapter1_stage1", 1280, 720, TestTeam::Full);
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(3);
    for (const auto& player : game.World().Players->AllPlayers())
        game.SendSlugs(*player, 110);
    game.Player.Wait(1);
    std::vector<double> frames, later; // once all letters have been drawn
    for (int round = 0; round < 16; ++round) {
        const auto* slot = &game.SlotCalled(round % 2 ? "slot_home_1" : "slot_home_2");
        game.Player.Press(round % 3 ? game.SeenAt(slot->Position) : game.Player.PlaceOf("Slugs/slug_dotling"));
        for (int frame = 0; frame < 40; ++frame) {
            const double cost = MillisecondsOfFrame(game.Engine);
            frames.push_back(cost);
            if (round > 3)
                later.push_back(cost);
        }
        game.Player.Press({640, 4});
    }
    std::ranges::sort(frames);
    std::ranges::sort(later);
    const double longest = later[later.size() - 2];
    std::printf("median %.2f ms, longest %.2f ms\n", frames[frames.size() / 2], longest);
    EXPECT_LT(longest, 6 * SlownessOfTests);
}
