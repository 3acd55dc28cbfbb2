/*
 * Plays through the gallery's pages the way a user would and checks what the page shows
 * afterwards. Each test calls Open first, which replaces whatever was open with one page. It then
 * acts through Player, which finds objects by name or by a path such as "Choices/Content/Ember",
 * or sends raw events to Game.Input. Results are read back from texts, active flags, positions and
 * the mixer, mostly after a wait that lets the game run on.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "look/gallery/Pages.h"
#include "look/widgets/UICheckboxButton.h"
#include <gtest/gtest.h>

// Plays on the pages of the gallery with mouse, fingers and keys.
struct Gallery : testing::Test {
    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};

    // The ASSERT leaves only this helper when the name is unknown; the calling test runs on and
    // would then fail at its own checks.
    void Open(std::string_view name)
    {
        const auto page = std::ranges::find(GalleryPages(), name, &GalleryPage::Name);
        ASSERT_NE(page, GalleryPages().end());
        // EveryPageFitsEveryScreen opens page after page in the same engine, so the earlier page
        // has to go before names are looked up again.
        Game.Scenes.CloseAll();
        Game.Scenes.Open(page->Name, page->Build);
        Player.Wait();
    }
};

TEST_F(Gallery, ButtonsArePressedUnlessTheyAreLocked)
{
    Open("buttons");
    Player.Press("Press me");
    Player.Press("Locked");
    // A right click, down and then up, must not count. Neither must the press on the locked
    // button, so the counter stands at 1.
    for (const bool isDown : {true, false}) {
        Game.Input.Send(DeviceEvents::MouseButton{Player.PlaceOf("Press me"), PointerButton::Right, isDown});
        Player.Wait();
    }
    EXPECT_EQ(Player.TextOf("Count"), "Pressed 1 time");
    Player.Wait(0.4); // else it would be a double tap
    Player.PutDown(0, Player.PlaceOf("Press me"));
    Player.Lift(0);
    EXPECT_EQ(Player.TextOf("Count"), "Pressed 2 times");
    Player.Press("Earn");
    Player.Wait(0.2);
    EXPECT_NE(Player.TextOf("Coins"), "1340") << "amounts count up";
    // About 0.7 seconds after the press the amount must have arrived; after 0.2 it was still on
    // its way.
    Player.Wait(0.5);
    EXPECT_EQ(Player.TextOf("Coins"), "1340");
}

TEST_F(Gallery, OptionsAreTickedAnywhereOnTheirLine)
{
    Open("options");
    Player.Press("Music/Text");
    EXPECT_EQ(Player.TextOf("State"), "Music off");
    EXPECT_FALSE(Player.Find("Music/Box/Checked").IsActive());
    auto& music = *Player.Find("Music").Get<UICheckboxButton>();
    int told = 0;
    // Subscribed after the press on the text, so that toggle isn't counted: the 2 comes from the
    // two SetIsChecked calls alone.
    music.OnToggled.Subscribe([&told] { ++told; });
    music.SetIsChecked(true);
    music.SetIsChecked(true);
    EXPECT_EQ(told, 2) << "also when it is the same";
    EXPECT_TRUE(Player.Find("Music/Box/Checked").IsActive());
}

TEST_F(Gallery, SlidersFollowTheFinger)
{
    Open("sliders");
    const Vector2 middle = Player.PlaceOf("Loudness");
    Player.Drag(middle, middle + Vector2{1000, 0});
    EXPECT_EQ(Player.TextOf("Value"), "100 %");
    auto& steps = *Player.Find("Steps").Get<Slider>();
    Player.Press("Steps");
    EXPECT_EQ(steps.Get(), std::round(steps.Get())) << "whole numbers only";
}

TEST_F(Gallery, TextFieldsTakeWhatIsTyped)
{
    Open("text_fields");
    Player.Press("Name");
    Player.Type("Örjan");
    // Backspace takes the n, Home goes to the front and "St " is put in there, which leaves "St
    // Örja".
    Player.Press(Key::Backspace);
    Player.Press(Key::Home);
    Player.Type("St ");
    EXPECT_EQ(Player.TextOf("Greeting"), "Hello, St Örja!");
    EXPECT_FALSE(Player.Find("Name/Room/Placeholder").IsActive());
    EXPECT_TRUE(Game.Keyboard.Focus());

    struct Case {
        const char* Typed;
        const char* Kept;
    };
    Player.Press("Number");
    // The cases build on each other, because the field isn't emptied in between. The x is refused,
    // then a minus that isn't in front; of 4567 only 45 still goes in, as the text stops at
    // "-12345".
    for (const Case& c : {Case{"-12x", "-12"}, Case{"-3", "-123"}, Case{"4567", "-12345"}}) {
        Player.Type(c.Typed);
        EXPECT_EQ(Player.TextOf("Number/Room/Text"), c.Kept) << c.Typed;
    }
    Player.Press(Vector2{5, 5});
    EXPECT_FALSE(Game.Keyboard.Focus()) << "a press elsewhere ends the typing";
}

TEST_F(Gallery, DropdownsOfferTheirChoices)
{
    Open("dropdown");
    Player.Press("Choices/Content/Ember");
    EXPECT_EQ(Player.TextOf("Choice"), "Mind your feet");
    EXPECT_EQ(Player.TextOf("Places"), "Ember");
    Player.Press("Places");
    EXPECT_TRUE(Player.TryFind("Places/List"));
    // Lets the sounds of the earlier presses run out, so that the one counted below can only come
    // from the press beside the list.
    Player.Wait(1);
    EXPECT_EQ(Game.Mixer.PlayingCount(), 0);
    Player.Press(Vector2{5, 5});
    EXPECT_FALSE(Player.TryFind("Places/List"));
    EXPECT_EQ(Game.Mixer.PlayingCount(), 1) << "is heard, as each press";
}

TEST_F(Gallery, ScrollAreasMoveTheirContent)
{
    Open("scroll_area");
    const auto top = [this] { return Player.PlaceOf("Row 0").Y; };
    const float first = top();
    Player.Drag("List", {0, 90});
    EXPECT_GT(top(), first + 80);
    const float released = top();
    Player.Wait(1);
    EXPECT_GT(top(), released) << "it runs on";
    // Far more than was dragged, so the list has to stop exactly where it began.
    Player.Scroll("List", {0, 100});
    EXPECT_EQ(top(), first) << "but never beyond its end";
    Player.Scroll("List", {0, -1});
    EXPECT_GT(top(), first);
}

TEST_F(Gallery, EveryPageFitsEveryScreen)
{
    for (const GalleryPage& page : GalleryPages()) {
        Open(page.Name);
        // A narrow and a wide screen. Pages without a panel right below the canvas have nothing to
        // measure and are passed over.
        for (const auto& [width, height] : {std::pair(400, 300), std::pair(640, 300)}) {
            Player.SetScreenSize(width, height);
            const SceneObject* panel = Player.TryFind("Canvas/Panel");
            if (!panel)
                continue;
            const Vector2 lower = panel->ToWorld().Point(panel->Rect()->Area().Lower()).Flat();
            EXPECT_TRUE(Rectangle(0, 0, float(width), float(height)).Contains(lower)) << page.Name;
        }
    }
}
