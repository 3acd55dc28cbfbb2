/*
 * Fills a battle with slugs, checks that each unit of the simulation has a view, and then times 60
 * frames. A frame is stepped and drawn into a list here, and its time goes to one of two piles, by
 * whether the battle moved on in it.
 */
#include "arena/battle/ArenaObjectManager.h"
#include "arena/commands/IArenaSimClient.h"
#include "engine/ProcessorTime.h"
#include "shell/TestGame.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace QvSim;

namespace
{
template <class Work>
double MillisecondsOf(Work work)
{
    const double start = ProcessorTime();
    work();
    return ProcessorTime() - start;
}

double Median(std::vector<double> values)
{
    // Puts just the middle value in its place, which is all that is read. The list must not be
    // empty.
    std::ranges::nth_element(values, values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2));
    return values[values.size() / 2];
}
} // namespace

// Prints what a frame costs, without the drawing driver and with the simulation's share apart.
TEST(CrowdedBattle, ShowsEverySlug)
{
    TestGame game;
    ASSERT_TRUE(game.WaitForBattle());
    for (const auto& player : game.World().Players->AllPlayers())
        game.SendSlugs(*player, 110);
    game.Player.Wait(1);
    int slugs = 0;
    for (const UnitAgent& slug : game.World().Querier->Units.GetAllUnits()) {
        EXPECT_NE(game.Get<ArenaObjectManager>().Slugs.TryGet(slug), nullptr);
        ++slugs;
    }
    // Two sides send 220, which leaves room for a few that are late or already gone.
    EXPECT_GE(slugs, 200);

    std::vector<double> between, stepping;
    for (int i = 0; i < 60; ++i) {
        // Read before and after the work: a changed number means that this frame held a step of
        // the battle.
        const std::int64_t frame = game.Get<IArenaSimClient>().CurrentFrame().Value();
        const double milliseconds = MillisecondsOf([&] {
            game.Engine.Step();
            DrawList& list = game.Engine.Graphics.BeginFrame();
            game.Engine.Painter.Draw(game.Engine.Scenes.GetHooks(), list);
            game.Engine.Canvases.Draw(list);
        });
        const bool isStep = game.Get<IArenaSimClient>().CurrentFrame().Value() != frame;
        (isStep ? stepping : between).push_back(milliseconds);
    }
    std::printf("%d slugs: %.2f ms a frame, %.2f ms with a step of the battle\n", slugs, Median(between),
                Median(stepping));
    game.SavePicture("crowded");
}
