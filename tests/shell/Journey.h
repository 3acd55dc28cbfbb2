/*
 * Plays a whole game through its user interface, from the start over a won battle, the island, the
 * home screen and the loadout into the next battle, and checks what shows up on the way. Go is the
 * script, and its order is fixed, as each step needs the screen that the one before has led to.
 * Its waits run through WaitUntil, which steps frames until a condition holds and throws if that
 * takes too long. Presses end in Hand, which a test may replace before Go, so one script serves
 * several kinds of input.
 */
#pragma once
#include "arena/battle/ArenaController.h"
#include "base/TestFolder.h"
#include "encounters/ArenaConfig.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "look/motion/UIAnimators.h"
#include "schema/design_generated.h"
#include "shell/Game.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <gtest/gtest.h>

// Somebody who has never played, from the first start to the second battle. How they press is up to the test.
struct Journey {
    Journey(int width, int height, std::string pictures)
        : Game(TestOptions(width, height)), Pictures(std::move(pictures))
    {
        Game.DrawsFrames = false;
    }
    // This body runs before the members go, so the scenes close while Shell and Player still
    // exist. Left to Game, they would outlast both, as members are destroyed in reverse order.
    ~Journey() { Game.Scenes.CloseAll(); }

    void Go()
    {
        const Task<> start = Shell.Start();
        See("1_consent", "Okay");
        Press("Okay");
        WaitForBattle("level_chapter1_stage1");
        // Taken in the first battle, so that the last check can tell that the second team is this
        // one with exactly one more slug at its end.
        const std::string before = KindsInTheTeam();
        WinTheBattle();
        See("2_victory", "Buttons/OK"); // with the first reward, a slug
        TakeTheLoot();

        See("3_island", "Stage2/Card/Play");
        EXPECT_TRUE(Player.Find("Stage1/Card/Done").Get<Stamp>()) << "it has just been won";
        EXPECT_EQ(Player.Find("Stage1/Card/Done").LocalScale().X, 1) << "its tick has come down";
        EXPECT_FALSE(IsThere("Stage3/Card/Play")) << "one after another";
        Press("Buttons/Loadout");
        Press("NavBar/Back");
        EXPECT_EQ(Player.Find("Stage1/Card/Done").LocalScale().X, 1) << "it is still there";

        Press("NavBar/Back");
        See("4_home", "CavernRoom");
        Press("Next/Play");
        See("5_room_for_one_more", "AvailableUnit/Loadout");
        Press("AvailableUnit/Loadout");
        // One button has both meanings, so its text decides: each press equips one thing until the
        // text is no longer "Equip". The pause at the end of Press lets the text change before it
        // is read again.
        while (Player.TextOf("Chosen/Next") == "Equip") // the new slug, and a first tower
            Press("Chosen/Next");
        See("6_loadout", "Chosen/Next");
        Press("Chosen/Next"); // "Play"
        WaitForBattle("level_chapter1_stage2");
        See("7_next_battle", "Battle/Pause");
        EXPECT_EQ(KindsInTheTeam(), before + "slug_sparkplug ");
    }

    bool IsThere(std::string_view path)
    {
        const SceneObject* found = Player.TryFind(path);
        return found && found->IsActive();
    }
    // Stories are read to their end meanwhile.
    template <class Condition>
    void WaitUntil(Condition condition, std::string_view what)
    {
        for (int frame = 0; !condition(); ++frame) {
            if (frame == 3000) {
                SavePicture(Game, Pictures + "_lost");
                throw std::runtime_error("It never came: " + std::string(what));
            }
            // Goes to Hand directly, since Press would call WaitUntil again from within itself.
            if (IsThere(StoryGoesOn)) {
                Player.Wait(0.3);
                Hand(Player.PlaceOf(StoryGoesOn));
            }
            Player.Wait();
        }
    }
    void WaitFor(std::string_view path)
    {
        WaitUntil([&] { return IsThere(path); }, path);
    }
    void See(const std::string& step, std::string_view path)
    {
        WaitFor(path);
        Player.Wait(1.5);
        SavePicture(Game, Pictures + "_" + step);
    }
    void Press(std::string_view path)
    {
        const auto isReady = [&] {
            // Something without a Button is ready as soon as it is active; a Button must also take
            // input. WaitUntil asks this anew before each frame.
            const auto* button = IsThere(path) ? Player.Find(path).Get<Button>() : nullptr;
            return IsThere(path) && (!button || button->IsInteractable());
        };
        WaitUntil(isReady, path);
        Player.Wait(0.5); // until it has come in
        // The place is read only after the pause, so a button that was still moving is hit where
        // it is now.
        Hand(Player.PlaceOf(path));
        Player.Wait(0.5);
    }

    Container& Arena() { return Game.Scenes.Find("SceneArena")->Services(); }
    void WaitForBattle(const std::string& levelId)
    {
        const auto hasStarted = [&] {
            // Arena() dereferences the scene it looks for, so the scene must be found first.
            return Game.Scenes.Find("SceneArena") && Arena().Get<ArenaController>().HasStarted();
        };
        WaitUntil(hasStarted, levelId);
        EXPECT_EQ(Data::Text(Arena().Get<const Data::LevelSetupData>().LevelId()), levelId);
    }
    void WinTheBattle()
    {
        Player.Wait(1);
        // The battle is not fought out: team 2's nexus takes one huge blow straight in the
        // simulation.
        Arena().Get<QvSim::SimWorld>().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    }
    void TakeTheLoot() // what is still covered is shown first
    {
        do
            Press("Buttons/OK");
        while (IsThere("Buttons/OK"));
    }
    std::string KindsInTheTeam()
    {
        std::string kinds;
        const auto& me = Arena().Get<ArenaConfig>().InitialPlayerConfigs.front().ArenaPlayerBehaviourConfig;
        for (const auto& slug : me.PlayerItemLoadout.Slugs.AllEquippedItems())
            kinds += slug->ResourceId + " ";
        return kinds;
    }

    static constexpr const char* StoryGoesOn = "Plate/Next";

    // Stands before Game and Shell so that the folder is there before they start and goes after
    // them.
    const NewPlayerFolder Folder;
    Engine Game;
    ::Game Shell{Game};
    ScriptedPlayer Player{Game};
    std::function<void(Vector2 place)> Hand = [this](Vector2 place) { Player.Press(place); };
    const std::string Pictures;
};
