/*
 * Checks for stages 1 to 9 of the first chapter, on several screens, that the camera shows both
 * nexuses and the teams' tower slots where nothing covers them. CountHiddenPoints lays a grid of
 * points over a nexus and asks IsCovered about each, while a slot is judged by its one position.
 */
#include "shell/TestGame.h"
#include "stage/camera/IFieldCover.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Whether the interface lies there all the time, or a notch.
static bool IsCovered(TestGame& game, Vector2 pixels)
{
    const auto hit = game.Engine.Canvases.Find(pixels);
    const Rectangle safe = game.Engine.Screen.SafeArea();
    // Only the left and right edges of the safe area count here. A hit on a canvas matters only
    // within the battle part of the HUD; other cover has to be reported by IFieldCover.
    return pixels.X < safe.X || pixels.X > safe.Right() ||
           (hit && hit->Object->IsWithin(game.Player.Find("HUD/Safe/Battle"))) ||
           std::ranges::any_of(game.Get<IFieldCover>().CoveredAreas(),
                               [pixels](const Rectangle& area) { return area.Contains(pixels); });
}

static int CountHiddenPoints(TestGame& game, const Nexus& nexus)
{
    const CameraView view = WorldPainter::ActiveCamera(game.Engine.Scenes.GetHooks())->View();
    int hidden = 0;
    // The grid follows the camera's own right and up, so it faces the viewer at any angle. It
    // spreads 1.6 to either side and rises from the position of the nexus.
    for (float x = -1.6f; x <= 1.6f; x += 0.4f)
        for (float y = 0; y <= 3.2f; y += 0.4f) {
            const Vector2 point = *view.WorldToScreen(FixUtil::ToVec3(nexus.Position) + view.Right * x + view.Up * y);
            hidden += !Rectangle::Between({}, view.WindowSize).Contains(point) || IsCovered(game, point);
        }
    return hidden;
}

TEST(HomeView, ShowsBothNexusesAndTheirSlotsFreeOfTheInterface)
{
    for (int stage = 1; stage <= 9; ++stage) {
        TestGame game("level_chapter1_stage" + std::to_string(stage), 1280, 720, TestTeam::Full);
        ASSERT_TRUE(game.WaitForBattle());
        game.Play(1.5); // until the camera has arrived
        struct Case {
            const char* Screen;
            int Width, Height, Notch;
        };
        for (const Case& c : {Case{"a desktop", 1280, 720, 0}, Case{"a phone", 844, 390, 0},
                              Case{"a phone with a wide notch", 844, 390, 100}, Case{"a tablet", 1024, 768, 0}}) {
            game.Player.SetScreenSize(c.Width, c.Height);
            // The notch is taken off both sides: 844 with a notch of 100 leaves 644, from 100 to
            // 744.
            game.Engine.Screen.SetSafeArea({float(c.Notch), 0, float(c.Width - 2 * c.Notch), float(c.Height)});
            game.Player.Wait(0.1);
            const std::string where = " of level " + std::to_string(stage) + " on " + c.Screen;
            Vector2 middle;
            for (const Nexus& nexus : game.World().Querier->Bases.GetNexuses()) {
                EXPECT_EQ(CountHiddenPoints(game, nexus), 0) << "of a nexus" << where;
                // Adding halves gives the midpoint only because there are two nexuses.
                middle += game.SeenAt(nexus.Position) / 2;
            }
            // At a width of 1280 the midpoint may be about 166 pixels off the centre.
            EXPECT_NEAR(middle.X / float(c.Width), 0.5, 0.13) << where;
            // Slots that belong to no team are passed over and may be covered.
            for (const TowerSlot& slot : game.World().Querier->Bases.GetTowerSlots())
                if (const Vector2 place = game.SeenAt(slot.Position); slot.Owner().TryGetTeamOwner())
                    EXPECT_TRUE(game.Engine.Screen.SafeArea().Contains(place) && !IsCovered(game, place))
                        << slot.PositionId << where;
        }
    }
}
