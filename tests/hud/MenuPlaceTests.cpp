#include "engine/ui/ScreenPoint.h"
#include "hud/menus/ArenaUIMenu.h"
#include "hud/menus/ArenaWorldMenus.h"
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
    int Level = 1;
    float Farthest = 0.25f; // of the screen's height
};

struct MenuPlaces : testing::TestWithParam<Shape> {
};

float DistanceTo(const Rectangle& area, Vector2 place) // 0 inside
{
    return Distance(place, {std::clamp(place.X, area.X, area.Right()), std::clamp(place.Y, area.Y, area.Top())});
}
} // namespace

// Whoever chooses sees for which building, how the battle goes, and what it costs.
TEST_P(MenuPlaces, HideNeitherTheNexusNorTheEnergy)
{
    TestGame game("level_chapter1_stage" + std::to_string(GetParam().Level), GetParam().Width, GetParam().Height,
                  GetParam().Team);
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
            EXPECT_LT(DistanceTo(menu, place), GetParam().Farthest * game.Engine.Screen.Size().Y)
                << name << " is far from it";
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
                                         Shape{"wide_full", 1280, 720, TestTeam::Full},
                                         Shape{"second_level", 1280, 720, TestTeam::OfBeginner, 2},
                                         Shape{"third_level", 1280, 720, TestTeam::Full, 3, 0.45f}),
                         [](const auto& shape) { return shape.param.Name; });

// Those far up on the screen have no room above them.
TEST(MenuPlace, IsRightBesideEverySlotThatCanBeTaken)
{
    for (const int level : {5, 6, 7}) {
        TestGame game("level_chapter1_stage" + std::to_string(level), 1600, 720, TestTeam::Full);
        ASSERT_TRUE(game.WaitForBattle());
        game.Play(3);
        SimTeam& team = *game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player.CurrentTeam;
        for (const TowerSlot& slot : game.World().Querier->Bases.GetTowerSlots()) {
            if (!slot.CanBeCapturedBy(team))
                continue;
            while (slot.CapturingOwner != &team)
                game.World().Get<TowerSlot>(slot.Ref)->IncrementCapture(team, 1, Fixed(20));
            game.Play(0.2);
            const Vector2 place = game.SeenAt(slot.Position);
            game.Player.Press(place);
            game.Player.Wait(0.3);
            const Rectangle menu = PixelArea(*game.Player.Find("Menu").Rect());
            const float distance = DistanceTo(menu, place);
            EXPECT_TRUE(distance > 0 && distance < 0.2f * game.Engine.Screen.Size().Y)
                << slot.PositionId << " in level " << level;
            game.Player.Press(Vector2{game.Engine.Screen.Size().X / 2, 8});
            game.Player.Wait(0.2);
        }
    }
}

// Without its tail, a menu would seem to be that of the tower beside it.
TEST(MenuPlace, PointsAtItsTowerWhileAnArmyWaits)
{
    TestGame game("level_chapter1_stage7", 1334, 750, TestTeam::Full);
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(2);
    SimPlayer& me = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    const auto open = [&game](const TowerSlot& slot) {
        game.Player.Press(game.SeenAt(slot.Position) + Vector2{0, 8});
        game.Play(0.4);
    };
    const auto slots = game.World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1));
    for (const TowerSlot& slot : slots) {
        me.Energy = 300;
        me.ReceiveEnergy(0);
        game.Play(0.3);
        open(slot);
        game.Player.Press("Options/unit_cat_infantry");
        game.Play(0.4);
    }
    game.Play(5);
    for (const TowerSlot& slot : slots) {
        open(slot);
        const auto& menus = game.Get<ArenaWorldMenus>().Menus;
        const auto menu = std::ranges::find_if(menus, [](const ArenaUIMenu* one) { return one->Object().IsActive(); });
        ASSERT_NE(menu, menus.end()) << slot.PositionId;
        EXPECT_TRUE((*menu)->Object().Find("Tail")->IsActive()) << slot.PositionId;
        game.Get<ArenaWorldMenus>().Hide();
        game.Player.Wait(0.3);
    }
}
