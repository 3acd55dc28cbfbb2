// Comes near on every map, on a large phone, and prints what the worst frame costs.
#include "data/ContentFolder.h"
#include "data/maps/SerializedMapData.h"
#include "engine/ProcessorTime.h"
#include "engine/TestEngine.h"
#include "engine/draw/Atlas.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"
#include "stage/Stage.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/ground/ArenaMapArt.h"

#include <gtest/gtest.h>

TEST(Zoom, HoldsNoFrameUp)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    double worst = 0;
    for (const std::string& address : content.Locations("JsonMaps")) {
        const QvEd::SerializedMapData map = *QvEd::ReadMapDocument(content.Read(address));
        Engine engine(TestOptions(2400, 1080));
        engine.DrawsFrames = false;
        engine.Graphics.List().Pictures().Worker.IsPatient = false; // as in the game
        const ArenaAssetLibrary library(engine.Assets);
        engine.Services.Bind<ArenaAssetLibrary>().Instance(const_cast<ArenaAssetLibrary&>(library));
        const GameAssetsScriptable shared(engine.Assets);
        engine.Scenes.Open("Map", [&](Scene& scene) {
            AddStage(scene);
            SceneObject& place = scene.AddObject("Place");
            const auto at = [&map](int x, int z) { return map.tiles[std::size_t(x + z * map.width)]; };
            BuildMapArt(place, {map.width, map.depth, at}, map.props, *library.ArenaEnvironments.Get("env_meadow"));
            const auto stand = [&](const QvSim::MapObjectDataBase& data, const PicturePtr& picture, float height) {
                SceneObject& object = place.AddChild("Building");
                object.SetPosition({float(data.TileX), 0, float(data.TileZ)});
                object.Add<SpriteRenderer>(picture, height).OwnerColors =
                    library.Tints.GetMPB(shared.TeamColors.GenericAwayTeamColors);
            };
            for (const auto& nexus : map.nexii)
                stand(nexus, library.Sites.TryGet("nexus"), 4);
            for (const auto& slot : map.slots)
                stand(slot, library.SlugTowers.TryGet("slug_cinder"), 2.4f);
        });
        auto& camera = engine.Scenes.Find("Map")->Services().Get<ArenaCameraViewController>();
        double worstHere = 0;
        for (const auto& nexus : map.nexii) {
            camera.CameraController().LookAt({float(nexus.TileX), 0, float(nexus.TileZ)}, 110);
            for (int frame = 0; frame < 40; ++frame) {
                camera.CameraController().ScaleBy(0.95f);
                std::this_thread::sleep_for(std::chrono::milliseconds(15)); // as the game does between frames
                DrawList& list = engine.Graphics.List();
                const int pages = list.Pictures().PageCount();
                const double start = ProcessorTime();
                engine.Step();
                engine.Graphics.BeginFrame();
                engine.Painter.Draw(engine.Scenes.GetHooks(), list);
                const double cost = ProcessorTime() - start;
                // The first one is behind the loading screen. A driver without a graphics card takes up to 40 ms to
                // make room for more pictures.
                if (frame > 0 && list.Pictures().PageCount() == pages)
                    worstHere = std::max(worstHere, cost);
            }
        }
        std::printf("%s: %.1f ms\n", address.c_str(), worstHere);
        worst = std::max(worst, worstHere);
    }
    EXPECT_LT(worst, 25 * SlownessOfTests);
}
