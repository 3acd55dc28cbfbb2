#include "base/TestFolder.h"
#include "engine/TestEngine.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Scene.h"
#include "look/assets/ArenaEnvironments.h"
#include "schema/places_generated.h"
#include "stage/ground/MapGround.h"
#include "stage/ground/SinglePropData.h"

#include <gtest/gtest.h>

#include <set>

using namespace QvSim;

namespace
{
struct Ground : testing::Test {
    ::Engine Engine{TestOptions()};
    ArenaEnvironments Environments{Engine.Assets};
};
} // namespace

TEST_F(Ground, TilesLookAsTheMapSays)
{
    const ArenaTileFactory tiles(Engine.Assets, *Environments.TryGet("ENV_meadow"));
    struct Case {
        TileTerrainType Terrain;
        int Shape; // 15 is solid too
        std::string Look;
        float Turn;
    };
    using enum TileTerrainType;
    for (const Case& c :
         {Case{Ground, 0, "ground_1", 0}, Case{Path, 15, "path_1", 0}, Case{Path, 1, "path_0001", 0},
          Case{Path, 2, "path_0001", 90}, Case{Pit, 9, "pit_0110", 90}, Case{Cliff, 14, "cliff_0111", 180},
          Case{Path, 13, "path_0111", 270}, Case{None, 0, "", 0}, Case{Ground, 3, "", 0}}) {
        const auto tile = tiles.CreateTile(TileTypeEncoder::Encode(c.Terrain, Ground, TileTransitionShape(c.Shape)), 0);
        EXPECT_EQ(tile ? tile->Tile->Name : "", c.Look);
        EXPECT_EQ(tile ? tile->RotationY : 0, c.Turn) << c.Look;
    }
    const std::uint16_t seam = TileTypeEncoder::Encode(Path, Ground, TileTransitionShape::Shape1100);
    EXPECT_EQ(tiles.CreateTile(seam, 0.9f)->Tile->Name, "path_0011_b");

    const std::vector<TileVariantFrequency> variants{{nullptr, 1}, {nullptr, 3}};
    EXPECT_EQ(TileVariantFrequency::GetRandomTemplate(variants, 0.24f), &variants[0]);
    EXPECT_EQ(TileVariantFrequency::GetRandomTemplate(variants, 0.25f), &variants[1]);
    EXPECT_EQ(TileVariantFrequency::GetRandomTemplate({}, 0), nullptr);
}

TEST_F(Ground, TwoEnvironmentsOfOneNameFailTheLoad)
{
    const TestFolder folder;
    const Catalogue::Entry* meadow = Engine.Assets.Contents().Find("ArenaEnvironments/env_meadow");
    Files::Write(folder + "/a.bin", *Engine.Assets.Get<std::string>(meadow->Address));
    Files::Write(folder + "/catalogue.txt", "ArenaEnvironments/env_a record 0 0 a.bin ArenaEnvironments\n"
                                            "ArenaEnvironments/mine/ENV_A record 0 0 a.bin ArenaEnvironments\n");
    Assets assets(folder);
    EXPECT_THROW(ArenaEnvironments{assets}, std::invalid_argument);
}

TEST_F(Ground, PropsStandAsHighAsTheirTerrainSays)
{
    SinglePropData props(Engine.Assets, *Environments.TryGet("env_frost"));
    props.PitHeight = 1, props.PathHeight = 2, props.GroundHeight = 3, props.CliffHeight = 4;
    using enum TileTerrainType;
    for (const auto& [terrain, height] : {std::pair(None, 0), std::pair(Pit, 1), std::pair(Path, 2),
                                          std::pair(TileTerrainType::Ground, 3), std::pair(Cliff, 4)})
        EXPECT_EQ(props.HeightOn(TileTypeEncoder::Encode(terrain, None, TileTransitionShape::Shape0110)), height);
    EXPECT_EQ(&props.Find(6), &props.PropTemplates[6]);
    for (const int unknown : {-1, 99})
        EXPECT_EQ(&props.Find(unknown), &props.PropTemplates[0]) << unknown;
}

TEST_F(Ground, OnlyTheCellOfAChangedTileIsDrawnAnew)
{
    std::uint16_t first = TileTypeEncoder::Encode(TileTerrainType::Ground, {}, {});
    Engine.DrawsFrames = false;
    Engine.Scenes.Open(
        "Map", [](Scene& scene) { scene.Services().Bind<Camera>().Instance(scene.AddObject("Camera").Add<Camera>()); });
    auto& ground = Engine.Scenes.Find("Map")->AddObject("Ground").Add<MapGround>();
    const auto at = [&first](int x, int z) {
        return x + z == 0 ? first : TileTypeEncoder::Encode(TileTerrainType::Path, {}, {});
    };
    ground.Lay({20, 20, at}, *Environments.TryGet("env_meadow"));
    const auto looksOf = [&ground](const char* cell) {
        std::vector<std::string> looks;
        for (const MeshRenderer* part : ground.Object().Find(cell)->GetAll<MeshRenderer>())
            looks.push_back(part->Materials[0]->Name.substr(0, 4));
        return std::set(looks.begin(), looks.end());
    };
    EXPECT_EQ(looksOf("cell_0_0"), (std::set<std::string>{"grou", "path"}));
    const SceneObject* other = ground.Object().Find("cell_1_0");

    first = at(1, 1);
    ground.Redraw(0, 0);
    Engine.Step(0.1);
    EXPECT_EQ(looksOf("cell_0_0"), (std::set<std::string>{"path"}));
    EXPECT_EQ(ground.Object().Find("cell_1_0"), other);
}
