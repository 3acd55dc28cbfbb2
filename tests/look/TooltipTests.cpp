/*
 * Checks when tooltips and notes appear, and when they go or stay away. The fixture binds the
 * window services and a TooltipMemory that keeps its ids in NoShow, so a test can clear and read
 * what the player has dismissed for good. Tooltips are asked for through Factory; notes hang on a
 * button and depend on whether that button can still be seen.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/tooltips/ModalTooltipFactory.h"
#include "look/tooltips/WhyLocked.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIWindow.h"

#include <gtest/gtest.h>
#include <set>

namespace
{
struct Tooltips : testing::Test {
    Engine Game{TestOptions(1280, 720)};
    ScriptedPlayer Player{Game};
    std::set<std::string> NoShow;
    ModalTooltipFactory* Factory = nullptr;

    void SetUp() override
    {
        // Factory is asked for "gems" alone; the template is stored under that id with "Tooltips/"
        // in front.
        Game.Templates.Add("Tooltips/gems", UITooltipTemplate("Gems", "Gems come from chests, and are never lost."));
        Game.Scenes.Open("Tooltips", [this](Scene& scene) {
            SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
            scene.Services().Bind<ModalUI>();
            scene.Services().Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
            // The first function answers whether an id may still be shown, the second one notes
            // that it may not.
            scene.Services().Bind<TooltipMemory>().Value(
                TooltipMemory{[this](const std::string& id) { return !NoShow.contains(id); },
                              [this](const std::string& id) { NoShow.insert(id); }});
            Factory = &canvas.Add<ModalTooltipFactory>();
        });
        Player.Wait();
    }
};
} // namespace

TEST_F(Tooltips, ComeAgainUntilThePlayerHasHadEnough)
{
    struct Case {
        UITooltip::Config Config;
        const char* Press;
        bool ComesAgain;
    };
    // A plain config comes again after Dismiss and stays away after DontShowAgain. With the flags
    // true and false the second button is missing, and Dismiss alone already ends it.
    for (const Case& c : {Case{{"gems"}, "Tooltip/Window/Buttons/Dismiss", true},
                          Case{{"gems", true, false}, "Tooltip/Window/Buttons/Dismiss", false},
                          Case{{"gems"}, "Tooltip/Window/Buttons/DontShowAgain", false}}) {
        // The second case leaves "gems" in the memory, and without this the third would be refused
        // at once.
        NoShow.clear();
        ASSERT_TRUE(Factory->TryShow(c.Config));
        Player.Wait();
        EXPECT_EQ(Player.Find("DontShowAgain").IsActive(), c.Config.DisplayDontShowAgainButton);
        Player.Press(Vector2{5, 5});
        ASSERT_TRUE(Player.TryFind("Tooltip")) << "a tap beside it does nothing";
        Player.Press(c.Press);
        EXPECT_FALSE(Player.TryFind("Tooltip"));
        EXPECT_EQ(!NoShow.contains("gems"), c.ComesAgain);
    }
    // The last case has put "gems" into the memory, and the other id has no template. Both are
    // refused, and a refusal must not leave an overlay lying over the screen.
    EXPECT_FALSE(Factory->TryShow({"gems"}));
    EXPECT_FALSE(Factory->TryShow({"nobody wrote this one"}));
    EXPECT_FALSE(Player.TryFind("Overlay"));
}

// Also one that was asked for while its screen was still being built.
TEST_F(Tooltips, NotesLieAboveTheirButtonAsLongAsItIsSeen)
{
    SceneObject* room = nullptr;
    Game.Scenes.Open("Rooms", [&room](Scene& scene) {
        SceneObject& canvas = AddScreenCanvas(scene, "Rooms").Object();
        scene.Services().Bind<ModalUI>();
        scene.Services().Bind<DismissableOverlayManager>().Instance(canvas.Add<DismissableOverlayManager>());
        room = &canvas.AddChild("Room");
        room->Rect()->Fill();
        ShowNoteAbove(AddButton(*room, "Join", Plate::Green, "Join"), "Choose a slug first");
    });
    Button& join = *room->GetBelow<Button>(true);
    Player.Wait(0.1);
    const UIRect& note = *Player.Find("Note").Rect();
    // A note broken into several lines would be narrower and higher, so the ratio shows that the
    // words stayed on one.
    EXPECT_GT(note.Size().X, 3 * note.Size().Y) << "one line";
    // Measured from the middle of the button, half its height is its upper edge.
    EXPECT_GT(note.Object().LocalPosition().Y, join.Rect().Size().Y / 2);
    room->SetActive(false);
    Player.Wait(0.1);
    EXPECT_FALSE(Player.TryFind("Note")) << "another room is open";

    room->SetActive(true);
    Player.Wait(0.1);
    // Asked for anew, since the first note went when the room was hidden.
    ShowNoteAbove(join, "Choose a slug first");
    Player.Wait(0.1);
    EXPECT_TRUE(Player.TryFind("Note"));
    // The button stays active below the window, so the note has to notice that it is covered, not
    // just that it is hidden.
    OpenWindow(*room, "News", "News", {400, 300});
    Player.Wait(0.1);
    EXPECT_FALSE(Player.TryFind("Note")) << "a window lies above both";
}
