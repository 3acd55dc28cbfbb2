/*
 * Puts a name field and an edge panel on a phone screen, then changes what the phone itself would
 * change: the notch, the height of its keyboard and letters still being composed. Both objects lie
 * inside the safe area, so its limits move them. Each test saves a picture besides its checks.
 */
#include "engine/TestEngine.h"
#include "engine/framework/SafeAreaController.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "look/Build.h"

#include <gtest/gtest.h>

namespace
{
// A phone of 844 × 390 points, with a name to type at its lower edge.
struct Phone : testing::Test {
    Engine Game{TestOptions(844, 390)};
    ScriptedPlayer Player{Game};

    void SetUp() override
    {
        Game.Scenes.Open("Name", [](Scene& scene) {
            SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
            AddSea(canvas);
            SceneObject& safe = AddSafeArea(canvas);
            AddPanel(safe, "Edge", {200, 200}, Sheet::Dark).Rect()->Place(Anchor::Left, {}, {200, 200});
            AddTextField(safe, "Name", "Your name").Rect().Place(Anchor::Lower, {0, 20}, {500, 84});
        });
        Player.Wait();
    }
};
} // namespace

TEST_F(Phone, KeepsClearOfTheNotch)
{
    // Leaves 47 points free on the left, 844 - 47 - 750 = 47 on the right and 21 at one of the
    // other edges. The panel clings to the left side of the safe area, so its own left edge must
    // come to 47.
    Game.Screen.SetSafeArea({47, 21, 750, 369});
    Player.Wait();
    Player.Wait();
    const SceneObject& edge = Player.Find("Edge");
    EXPECT_NEAR(edge.ToWorld().Point(edge.Rect()->Area().Lower()).X, 47, 1);
    SavePicture(Game, "phone_notch");
}

TEST_F(Phone, MovesATextFieldOutOfTheKeyboardsWay)
{
    const float resting = Player.PlaceOf("Name").Y;
    Player.Press("Name");
    EXPECT_EQ(Player.PlaceOf("Name").Y, resting) << "no keyboard covers it";
    // The field rests 20 above the lower edge and would be covered, so its lower edge must rise
    // above 230.
    Game.Screen.SetKeyboardHeight(230);
    Player.Wait();
    Player.Wait();
    const SceneObject& field = Player.Find("Name");
    EXPECT_GT(field.ToWorld().Point(field.Rect()->Area().Lower()).Y, 230);
    Player.Type("Pip");
    SavePicture(Game, "phone_keyboard");
    // Enter alone must bring the field back down; the test doesn't lower the keyboard itself.
    Player.Press(Key::Enter);
    Player.Wait();
    EXPECT_EQ(Player.PlaceOf("Name").Y, resting);
}

TEST_F(Phone, ShowsLettersWhileTheyAreComposed)
{
    Player.Press("Name");
    Player.Type("Ada ");
    Game.Input.Send(DeviceEvents::Composed{"とう"});
    Player.Wait();
    EXPECT_EQ(Player.TextOf("Name/Room/Text"), "Ada とう");
    EXPECT_EQ(Player.Find("Name").Get<TextField>()->Get(), "Ada ") << "not typed yet";
    EXPECT_GT(Player.Find("Name/Room/Composed").Rect()->Size().X, 20);
    SavePicture(Game, "phone_composed");
    // The finished letter takes the place of the composed ones, so none of them may be left in the
    // value.
    Player.Type("東");
    EXPECT_EQ(Player.Find("Name").Get<TextField>()->Get(), "Ada 東");
    EXPECT_FALSE(Player.Find("Name/Room/Composed").IsActive());
}
