#include "data/maps/SerializedMapData.h"
#include "editor/TestEditor.h"
#include "editor/input/MapEditorInputHandler.h"
#include "editor/map/MapEditorEnvironmentProvider.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/tools/MapEditorTools.h"
#include "engine/ProcessorTime.h"
#include "stage/ground/ArenaTileFactory.h"

#include <gtest/gtest.h>

#include <random>

using namespace QvEd;

TEST(Painting, KeepsUpWithThePointerOnTheLargestMap)
{
    TestEditor editor;
    constexpr int side = SerializedMapData::GreatestSide;
    MillisecondsOfFrame(editor.Engine); // the bars are drawn
    const double start = ProcessorTime();
    ASSERT_TRUE(editor.Session().TryCreateNewMap("large", side, side));
    const double opening = ProcessorTime() - start + MillisecondsOfFrame(editor.Engine);
    double worst = opening; // its ground comes over the next frames
    for (int frame = 0; frame < 10; ++frame)
        worst = std::max(worst, MillisecondsOfFrame(editor.Engine));
    std::printf("a new map: %.2f ms, the worst frame after it %.2f ms\n", opening, worst);
    EXPECT_LT(worst, 10 * SlownessOfTests);
    for (int i = 0; i < 600; ++i)
        editor.Map().Objects.Create(QvSim::MODProp({i % 128, (i * 37) % 128}, i % 8, 0, 512));
    editor.Choose({"Tools/Terrain", "Terrains/Path"});

    editor.Engine.DrawsFrames = true;
    editor.Player.Wait(0.2); // all pictures are drawn
    editor.Engine.DrawsFrames = false;

    const auto& tools = editor.Services().Get<MapEditorTools>();
    std::vector<double> costs;
    Vector2 place = editor.PlaceOf({54, 54});
    editor.Engine.Input.Send(DeviceEvents::MouseButton{place, PointerButton::Left, true});
    for (int frame = 0; frame < 300; ++frame) {
        if (frame % 20 == 0) // so that every frame has something to change
            tools.SelectedTerrain.Set(frame % 40 == 0 ? TileTerrainType::Pit : TileTerrainType::Path);
        place = editor.PlaceOf({54 + frame % 20, 54 + (frame * 7) % 20}); // far apart: a quick hand
        editor.Engine.Input.Send(DeviceEvents::MouseMoved{place});
        costs.push_back(MillisecondsOfFrame(editor.Engine));
    }
    std::ranges::sort(costs);
    std::printf("a frame while painting: %.2f ms, the worst %.2f ms\n", costs[costs.size() / 2], costs.back());
    EXPECT_LT(costs[costs.size() / 2], 8 * SlownessOfTests);
}

// Strokes, erasures, placed and changed objects and second thoughts in any order.
TEST(Painting, SurvivesAnyHand)
{
    constexpr int width = 24, depth = 16;
    TestEditor editor;
    editor.CreateMap("scribble", std::to_string(width), std::to_string(depth));
    // Free of the bars.
    editor.Services().Get<MapEditorInputHandler>().LookAt({width / 2, 0, depth / 2}, 8);
    const auto& tools = editor.Services().Get<MapEditorTools>();
    auto& history = editor.Services().Get<MapEditorUndoManager>();
    std::vector<SerializedMapData> before{editor.Map().Document()}; // each step, as far as the history goes

    std::mt19937 random(5);
    const auto choose = [&random](int count) { return int(random() % unsigned(count)); };
    int steps = 0;
    for (int i = 0; i < 40000; ++i) {
        const SerializedMapData map = editor.Map().Document();
        const unsigned step = history.NewestStep();
        if (choose(4) == 0) {
            history.Undo();
            if (step != 0) {
                ASSERT_EQ(editor.Map().Document(), before.back()) << "after " << i;
                before.pop_back();
            }
            continue;
        }
        tools.ActiveTool.Set(choose(2) == 0 ? MapEditorTool::Objects : MapEditorTool::Terrain);
        tools.SelectedTerrain.Set(std::array{TileTerrainType::Pit, TileTerrainType::Path, TileTerrainType::Ground,
                                             TileTerrainType::Cliff}[std::size_t(choose(4))]);
        tools.ActiveObjectTool.Set(choose(3) == 0 ? ObjectTool::Eraser : ObjectTool::Add);
        tools.ActiveTeam.Set(choose(3));
        tools.ActiveObject.Set(PickedObject(choose(6)));
        const auto somewhere = [&] { return editor.PlaceOf({choose(width + 6) - 3, choose(depth + 6) - 3}); };
        editor.Engine.Input.Send(DeviceEvents::MouseButton{somewhere(), PointerButton::Left, true});
        editor.Engine.Step();
        editor.Engine.Input.Send(DeviceEvents::MouseMoved{somewhere()});
        editor.Engine.Input.Send(DeviceEvents::MouseButton{somewhere(), PointerButton::Left, false});
        editor.Engine.Step();
        if (history.NewestStep() != step) {
            before.push_back(map);
            ++steps;
        }
    }
    EXPECT_GT(steps, 15000);

    const ArenaTileFactory looks(editor.Engine.Assets,
                                 editor.Services().Get<MapEditorEnvironmentProvider>().Environment());
    for (const Tile& tile : editor.Map().Tiles.RawTiles())
        EXPECT_TRUE(tile.IsValid() && looks.CreateTile(tile.EncodedTile(), 0.5f)) << tile.ToString();
    for (const MapObjectBase* object : editor.Map().Objects.AllBaseObjects())
        EXPECT_TRUE(editor.Map().Tiles.IsSafeCoord(object->Coord())) << object->ObjectName();

    const SerializedMapData map = editor.Map().Document();
    EXPECT_GT(map.slots.size(), 3u);
    const auto path = editor.Session().Save();
    ASSERT_TRUE(path) << path.Why();
    editor.Map().Show({.width = 1, .depth = 1});
    ASSERT_TRUE(editor.Session().TryLoadMapPath(*path));
    EXPECT_EQ(editor.Map().Document(), map);
}
