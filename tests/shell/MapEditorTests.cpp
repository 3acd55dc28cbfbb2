// What a designer has made is played a minute later.
#include "arena/commands/ArenaCommandInterface.h"
#include "data/QvDataLibrary.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "look/assets/GameAssetLibrary.h"
#include "profile/LocalProfile.h"
#include "shell/TestGame.h"
#include "stage/ground/TileHelper.h"

#include <gtest/gtest.h>

namespace
{
// The game, opened as the map editor.
struct DesignersGame {
    DesignersGame()
    {
        Engine.DrawsFrames = false;
        Game.Start().Forget();
        // The start is not awaited; frames are stepped until the editor's scene exists, 2000 at
        // most.
        for (int frame = 0; !Engine.Scenes.Find("SceneEditor") && frame < 2000; ++frame)
            Player.Wait();
        Player.Wait(1); // until the loading picture has gone
    }
    Container& Services(const char* scene) { return Engine.Scenes.Find(scene)->Services(); }

    Vector2 SeenAt(int x, int z)
    {
        // Asks the editor's own camera, so the result holds for the present view. The tile must be
        // one that the camera can place on the screen.
        return *Services("SceneEditor").Get<Camera>().WorldToScreen(TileHelper::CenterOfTile({x, z}));
    }
    void Choose(std::initializer_list<const char*> buttons)
    {
        for (const char* button : buttons)
            Player.Press(button);
    }
    void Place(std::initializer_list<std::pair<int, int>> tiles)
    {
        for (const auto& [x, z] : tiles)
            Player.Press(SeenAt(x, z));
    }

    // Comes first so that it is there before the engine and the game start, and goes after them.
    TestPlayer Owner;
    ::Engine Engine{TestOptions(1280, 720)};
    ::Game Game{Engine, {.OpensEditor = true}};
    ScriptedPlayer Player{Engine};
};
} // namespace

TEST(MapEditor, MakesMapsThatArePlayedToTheEnd)
{
    DesignersGame game;
    game.Player.Press("File/New");
    game.Player.Wait(0.3);
    game.Player.Press("NewMap/Name");
    game.Player.Type("lagoon");
    game.Player.Press("NewMap/Create");
    game.Player.Wait(0.3);

    game.Choose({"Tools/Terrain", "Terrains/Path"});
    // Each drag paints one row, so 14 rows from x 9 to 41 become a field of path.
    for (int z = 8; z < 22; ++z)
        game.Player.Drag(game.SeenAt(9, z), game.SeenAt(41, z));
    game.Choose({"Terrains/Pit"});
    // The pit covers x 22 to 28 and z 13 to 16. The two nexuses go to x 12 and 38 at z 15, so the
    // straight line between them is blocked and units have to find a way round.
    for (int z = 13; z < 17; ++z)
        game.Player.Drag(game.SeenAt(22, z), game.SeenAt(28, z));
    // What is chosen stays chosen, so the calls below name only what changes: the tower slots that
    // come next are still the player's.
    game.Choose({"Tools/Objects", "ObjectTools/Add", "Teams/Player", "Kinds/Nexus"});
    game.Place({{12, 15}});
    game.Choose({"Kinds/Tower Slot"});
    game.Place({{15, 10}, {15, 20}, {18, 12}, {18, 18}});
    game.Player.Press("File/Save");
    Container& services = game.Services("SceneGame");
    // A half-made map can be saved, but reading it for play has to fail while only one team has a
    // nexus.
    EXPECT_ANY_THROW(services.Get<GameAssetLibrary>().ReadMap("map_lagoon")) << "nobody to fight against";
    game.Choose({"Teams/Enemy", "Kinds/Nexus"});
    game.Place({{38, 15}});
    game.Choose({"Kinds/Tower Slot"});
    game.Place({{35, 10}, {35, 20}, {32, 12}, {32, 18}});
    game.Choose({"Teams/None"});
    game.Place({{25, 10}, {25, 20}});
    game.Choose({"Kinds/Resource Patch"});
    game.Place({{21, 9}, {29, 21}});
    game.Choose({"Kinds/Prop", "Props/Tree"});
    game.Place({{6, 6}, {20, 5}, {44, 12}, {30, 25}, {10, 25}});
    SavePicture(game.Engine, "designer_map");
    game.Player.Press("File/Save");
    EXPECT_TRUE(game.Player.TextOf("Notice").starts_with("lagoon is saved."));

    // The library has to know the new map in the same session, under the typed name with "map_" in
    // front.
    EXPECT_EQ(services.Get<GameAssetLibrary>().MapNames().back(), "map_lagoon");
    const auto level = services.Get<Data::QvDataLibrary>().Levels.TryGet("level_chapter1_stage2");
    ArenaConfig battle =
        services.Get<ArenaEncounterGenerationService>().GenerateArenaConfig(services.Get<LocalProfile>(), *level);
    // Everything else about the battle comes from an existing level; only the ground is the
    // designer's.
    battle.Setup.MapId = "map_lagoon";
    services.Get<ISceneManager>().LoadArena(battle).Forget();
    // The arena's services are fetched only once the switch is over.
    while (services.Get<ISceneManager>().IsSwitching())
        game.Player.Wait();
    Container& arena = game.Services("SceneArena");
    const auto& isOver = arena.Get<ArenaObservables>().IsGameOver();
    const auto& bases = arena.Get<QvSim::SimWorld>().Querier->Bases;
    auto& orders = arena.Get<ArenaCommandInterface>();
    const auto slug = services.Get<Data::QvDataLibrary>().SlugAgents.TryGet("slug_dotling");
    bool hasOpponentBuilt = false;
    int seconds = 0;
    // A round is one second of battle, ten steps of 0.1, and 900 rounds are the limit if nobody
    // wins.
    for (; seconds < 900 && !isOver.Value(); ++seconds) {
        for (int step = 0; step < 10; ++step)
            game.Engine.Step(0.1);
        for (const QvSim::TowerSlot& slot : bases.GetTowerSlots()) {
            // Kept once seen, as the opponent's tower may have fallen by the end. The owner is
            // asked for only when there is a tower.
            hasOpponentBuilt |= slot.HasTower() && slot.Owner().TryGetTeamOwner()->TeamNumber == 2;
            // Tried on each slot in each round, without asking first whether it is free or whose
            // it is.
            orders.BuildSlugTower(slot, *slug);
        }
        // Sends what has been trained at 0, 20, 40 seconds and so on to a point in tile {38, 15},
        // where the enemy's nexus was placed.
        if (seconds % 20 == 0)
            orders.SpawnTrainedSlugs(Vector3{38.5f, 0, 15.5f});
        if (seconds == 90)
            SavePicture(game.Engine, "designer_battle");
    }
    std::printf("the battle took %d seconds\n", seconds);
    EXPECT_TRUE(hasOpponentBuilt);
    EXPECT_TRUE(isOver.Value());
    // Ten more seconds, so that the last picture shows what follows the end of the battle.
    for (int step = 0; step < 100; ++step)
        game.Engine.Step(0.1);
    SavePicture(game.Engine, "designer_end");
}
