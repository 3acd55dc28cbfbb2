/*
 * Builds small canvases with single widgets and checks how buttons and dropdowns behave in awkward
 * places: one button inside another, a button waiting for several tasks, a list close to the edge
 * of the screen. Open takes a function that fills the canvas, then lets the game run so that
 * everything is laid out before the test presses it.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/widgets/Dropdown.h"

#include <gtest/gtest.h>

namespace
{
struct Widgets : testing::Test {
    Engine Game{TestOptions(1280, 720)};
    ScriptedPlayer Player{Game};

    void Open(const std::function<void(SceneObject& canvas)>& build)
    {
        Game.Scenes.Open("Widgets", [&](Scene& scene) { build(AddScreenCanvas(scene, "Canvas").Object()); });
        Player.Wait();
    }
};
} // namespace

TEST_F(Widgets, AButtonInsideAnotherKeepsItsLook)
{
    Open([](SceneObject& canvas) {
        Button& card = AddEmptyButton(canvas, "Card", Plate::Paper);
        card.Rect().SetSizeDelta({400, 400});
        AddButton(*card.Content, "Sell", Plate::Yellow, "Sell").SetInteractable(false);
    });
    const Color locked = Player.ColorOf("Sell/Content/Text");
    // The card reaches 200 units up from its middle, so 150 is still on the card but well away
    // from the button inside it. Pressing the card must not recolour the words of the locked
    // button.
    Player.Press(Player.PlaceOf("Card") + Vector2{0, 150});
    EXPECT_EQ(Player.ColorOf("Sell/Content/Text"), locked);
}

TEST_F(Widgets, ABusyButtonWaitsForItsTaskHoweverThatEnds)
{
    int presses = 0;
    Open([&presses](SceneObject& canvas) { AddButton(canvas, "Buy", Plate::Green, "Buy", [&presses] { ++presses; }); });
    Button& buy = *Player.Find("Buy").Get<Button>();
    TaskSource<> sells, fails;
    // Both tasks hold the button at once. The press after sells completes still doesn't count,
    // because fails is open; when that ends with an error the button is free, and the third press
    // is the only one counted.
    buy.BusyUntil(sells.Task());
    buy.BusyUntil(fails.Task());
    Player.Press("Buy");
    sells.TryComplete();
    Player.Press("Buy");
    EXPECT_EQ(presses, 0);
    fails.TryFail(std::runtime_error("sold out"));
    Player.Press("Buy");
    EXPECT_EQ(presses, 1);
    buy.SetInteractable(false);
    // Being done with a task must not undo a lock that was set through SetInteractable.
    buy.BusyUntil({});
    EXPECT_FALSE(buy.IsInteractable()) << "who locked it unlocks it";
}

TEST_F(Widgets, ADropdownOpensWhereThereIsRoom)
{
    const std::vector<std::string> places{"Meadow", "Frost", "Ember", "Cave", "Shore", "Tower", "Harbour"};
    Open([&places](SceneObject& canvas) {
        // One stands 20 below the upper edge, the other 20 above the lower one, so their lists
        // can't open in the same direction.
        AddDropdown(canvas, "Upper", places).Rect().Place(Anchor::UpperLeft, {20, -20}, {300, 88});
        AddDropdown(canvas, "Lower", places).Rect().Place(Anchor::LowerRight, {-20, 20}, {300, 88});
    });
    for (const char* name : {"Upper", "Lower"}) {
        Player.Press(name);
        const SceneObject& list = Player.Find(std::string(name) + "/List");
        const Vector2 lower = list.ToWorld().Point(list.Rect()->Area().Lower()).Flat();
        const Vector2 upper = list.ToWorld().Point(list.Rect()->Area().Upper()).Flat();
        EXPECT_GE(lower.Y, 0) << name;
        EXPECT_LE(upper.Y, 720) << name;
        // The lower button reaches from 20 to 20 + 88 = 108, so its list must open upwards and
        // start above that.
        EXPECT_EQ(lower.Y > 108, true) << name << ": beside its button, not over it";
        Player.Press(std::string(name) + "/List/Choices/Content/Frost");
        EXPECT_EQ(Player.Find(name).Get<Dropdown>()->Label(), "Frost");
    }
}
