/*
 * Runs the game in a test, without drawing it, and offers shortcuts into its current battle. The
 * constructor starts a level and steps until the battle's scene exists; WaitForBattle then waits
 * until the battle has begun, and a test should call it before it acts. Play and PlayUntil move
 * the time on, and Get and the methods built on it read the battle's services. These look up the
 * scene at each call and throw when no battle is loaded.
 */
#pragma once
#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/commands/UnscheduledLocalCommand.h"
#include "arena/teams/ArenaTeamManager.h"
#include "data/TestDice.h"
#include "encounters/ISceneManager.h"
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "shell/Game.h"
#include "shell/TestPlayer.h"
#include "sim/maps/MapData.h"
#include "sim/players/SimTeam.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <filesystem>

// The game in a window that nobody sees, and somebody who plays it.
struct TestGame {
    explicit TestGame(const std::string& levelId = {}, int width = 1280, int height = 720,
                      TestTeam team = TestTeam::OfBeginner)
        : Owner(team),
          Engine(TestOptions(width, height)),
          Game(Engine, {.LevelId = levelId.empty() ? "level_chapter1_stage1" : levelId})
    {
        Engine.DrawsFrames = false;
        Game.Start().Forget();
        // Returns as soon as the scene is there, which may be before the battle has started. After
        // 2000 frames it gives up with an exception, so that a failed start cannot block a test.
        for (int frame = 0; !Engine.Scenes.Find("SceneArena"); ++frame) {
            if (frame == 2000)
                throw std::runtime_error("The game does not start; its log tells why");
            Player.Wait();
        }
    }

    Container& Arena()
    {
        // Looked up each time, since a switch of scenes unloads the battle. References taken from
        // it last no longer than the scene.
        if (Scene* arena = Engine.Scenes.Find("SceneArena"))
            return arena->Services();
        throw std::runtime_error("There is no battle now");
    }
    template <class T>
    T& Get()
    {
        return Arena().Get<T>();
    }
    QvSim::SimWorld& World() { return Get<QvSim::SimWorld>(); }
    // The energy as the display has it, as a whole number.
    int Energy() { return Get<ArenaTeamManager>().LocalPlayer.Value()->PresentationEnergy().Value().ToInt(); }

    const QvSim::TowerSlot& SlotCalled(const std::string& positionId)
    {
        for (const QvSim::TowerSlot& slot : World().Querier->Bases.GetTowerSlots())
            if (slot.PositionId == positionId)
                return slot;
        throw std::runtime_error("The map has no slot " + positionId);
    }

    // Where a place of the battle is seen.
    Vector2 SeenAt(FixedVector2 place)
    {
        const Camera* camera = WorldPainter::ActiveCamera(Engine.Scenes.GetHooks());
        // If the camera gives no place, the result is a default Vector2, which looks like any
        // other place to the caller.
        return camera->WorldToScreen(FixUtil::ToVec3(place)).value_or(Vector2());
    }

    // A crowd out of nowhere sets out for the other end of the map.
    void SendSlugs(QvSim::SimPlayer& player, int count)
    {
        // The slugs are put into the player's pen first, since the order below sends out what is
        // in there. They are of the first kind in his loadout, with that kind's upgrades.
        player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, count);
        QvSim::SimCommand_SpawnUnitGroup order;
        order.PlayerNumber = player.PlayerNumber.Value;
        const FixedVector2 enemy = World().Querier->Bases.GetEnemyNexus(player.CurrentTeam->TeamNumber)->Position;
        // The target is the nexus of the other team, found from the player's own team number, so
        // this works for either side.
        order.Target = QvSim::WaypointTargetData(enemy);
        Get<Subject<UnscheduledLocalCommand>>().Publish({&player, order});
    }

    bool WaitForBattle() // until all stands and the clock runs
    {
        // The manager comes from SceneApp because the battle may not be there yet during a switch.
        // False is returned if the battle has not started within 10 seconds.
        while (Engine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>().IsSwitching())
            Player.Wait();
        return PlayUntil([this] { return Get<ArenaController>().HasStarted(); }, 10);
    }
    void Play(double seconds)
    {
        // The condition is never true, so the whole time passes.
        PlayUntil([] { return false; }, seconds);
    }
    // Lets the battle go on, a step in each frame, until something is so. False when it never was.
    template <class Condition>
    bool PlayUntil(Condition condition, double atMostSeconds)
    {
        // The condition is checked before each step and once more after the last. Half a second
        // makes five steps and up to six checks; zero seconds make one check and no step.
        for (double passed = 0; passed < atMostSeconds; passed += 0.1) {
            if (condition())
                return true;
            Engine.Step(0.1);
        }
        return condition();
    }

    void SavePicture(const std::string& name) { ::SavePicture(Engine, name); }

    // Members are built in this order and taken down in reverse, so the dice and the owner are in
    // place before the game and outlast it.
    TestDice Dice;
    TestPlayer Owner;
    ::Engine Engine;
    ::Game Game;
    ScriptedPlayer Player{Engine};
};
