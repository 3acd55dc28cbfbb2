/*
 * Checks that the game lets go of what it holds: battles left halfway mustn't pile up, and it can
 * be closed at various points of its loading. The first test compares counts taken after repeated
 * retries; the second expects nothing beyond reaching its end.
 */
#include "encounters/IBattleExit.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

#include <malloc.h>

static int CountObjects(std::span<const std::unique_ptr<SceneObject>> objects)
{
    int count = static_cast<int>(objects.size());
    for (const auto& object : objects)
        count += CountObjects(object->Children());
    return count;
}

// Slugs fight, a menu is open, and an order hangs under a finger.
static void PlayToTheMiddle(TestGame& game)
{
    game.WaitForBattle();
    QvSim::SimPlayer& player = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    game.SendSlugs(player, 20);
    game.Play(15);
    // The pen may be empty after the fight, so a slug is added to have a card to drag.
    player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, 1);
    game.Player.Press(game.SeenAt(game.SlotCalled("slot_home_1").Position));
    game.Player.Wait(0.3);
    game.Player.PutDown(0, game.Player.PlaceOf("Slugs/" + player.Loadout.Slugs[0].ResourceId));
    game.Player.Move(0, {640, 360});
}

TEST(TheGame, KeepsNothingOfBattlesThatAreLeftInTheMiddle)
{
    TestGame game;
    struct Left {
        int Objects = 0;
        int Sounds = 0;
        std::size_t Bytes = 0;
    } first, last;
    for (int round = 0; round <= 10; ++round) {
        PlayToTheMiddle(game);
        game.Get<IBattleExit>().RetryBattle();
        game.WaitForBattle();
        last = {CountObjects(game.Engine.Scenes.Find("SceneArena")->Roots()), game.Engine.Mixer.PlayingCount(),
                mallinfo2().uordblks};
        // Measured after one full round, so that what is loaded once and then kept doesn't count
        // as growth. Ten rounds follow, which leaves about 5000 bytes for each.
        if (round == 0)
            first = last;
    }
    EXPECT_EQ(last.Objects, first.Objects);
    EXPECT_EQ(last.Sounds, first.Sounds);
    EXPECT_LT(last.Bytes, first.Bytes + 50000) << "the log may grow by some lines";
}

TEST(TheGame, CanBeClosedWhileItLoads)
{
    for (const int frames : {0, 1, 2, 3, 5, 8, 13, 21, 34, 55}) {
        Engine engine({.ContentFolder = ContentPath(), .Run = Clock::Run::Stepped});
        const TestPlayer player;
        // Declared after the engine and therefore destroyed before it, perhaps with Start still
        // under way.
        Game game(engine);
        game.Start().Forget();
        engine.DrawsFrames = false;
        for (int i = 0; i < frames; ++i)
            engine.Step();
    }
}
