#include "engine/ui/ScreenPoint.h"
#include "shell/TestGame.h"
#include "sim/players/FactionSpecifier.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
struct Shape {
    const char* Name;
    int Width, Height;
    TestTeam Team;
};

struct MenuPlaces : testing::TestWithParam<Shape> {
};
} // namespace

// Whoever chooses sees for which building, how the battle goes, and what it costs.
TEST_P(MenuPlaces, HideNeitherTheNexusNorTheEnergy)
{
    TestGame game("level_chapter1_stage1", GetParam().Width, GetParam().Height, GetParam().Team);
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(3);
    const Camera& camera = *WorldPainter::ActiveCamera(game.Engine.Scenes.GetHooks());
    const Nexus& home = *game.World().Querier->Bases.TryGetNexus(1);
    const Vector3 foot = FixUtil::ToVec3(home.Position);
    const float unit = camera.View().PixelsPerUnit(camera.View().Depth(foot));
    const Rectangle nexus =
        Rectangle::Around(*camera.WorldToScreen(foot + Vector3{0, 1.6f, 0}), Vector2{2.4f, 2.6f} * unit);

    const auto expectRoom = [&](const std::string& name, Vector2 place) {
        game.Player.Press(place);
        game.Player.Wait(0.5);
        game.SavePicture("menu_" + name + "_" + GetParam().Name);
        const Rectangle menu = PixelArea(*game.Player.Find("Menu").Rect());
        if (name != "nexus") {
            EXPECT_FALSE(menu.Overlaps(nexus)) << name;
            const Vector2 nearest{std::clamp(place.X, menu.X, menu.Right()), std::clamp(place.Y, menu.Y, menu.Top())};
            EXPECT_LT(Distance(place, nearest), 0.25f * game.Engine.Screen.Size().Y) << name << " is far from it";
        }
        EXPECT_FALSE(menu.Contains(place)) << name;
        for (const char* chip : {"Battle/Energy", "Battle/Timer", "Battle/Pause"})
            EXPECT_FALSE(menu.Overlaps(PixelArea(*game.Player.Find(chip).Rect()))) << name << " hides " << chip;
        game.Player.Press(Vector2{game.Engine.Screen.Size().X / 2, 8});
        game.Player.Wait(0.5);
    };
    for (const TowerSlot& slot : game.World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1)))
        expectRoom(slot.PositionId, game.SeenAt(slot.Position));
    expectRoom("nexus", game.SeenAt(home.Position));
}
INSTANTIATE_TEST_SUITE_P(Shape, MenuPlaces,
                         testing::Values(Shape{"phone_beginner", 1600, 720, TestTeam::OfBeginner},
                                         Shape{"phone_full", 1600, 720, TestTeam::Full},
                                         Shape{"wide_beginner", 1280, 720, TestTeam::OfBeginner},
                                         Shape{"wide_full", 1280, 720, TestTeam::Full}),
                         [](const auto& shape) { return shape.param.Name; });
