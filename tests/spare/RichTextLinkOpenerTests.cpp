/*
 * Lays a text with two links on a canvas, presses it through the scripted player and checks the
 * opener. It wraps the words inside a link in a colour tag, passes the address of a pressed link
 * to Open and then shows that link in another colour.
 */
#include "spare/engine/RichTextLinkOpener.h"

#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

TEST(RichTextLinkOpener, OpensWhatIsPressedAndRemembersIt)
{
    Engine engine(TestOptions());
    ScriptedPlayer player(engine);
    std::vector<std::string> opened;
    engine.Scenes.Open("links", [&](Scene& scene) {
        auto& canvas = scene.AddObject("canvas").Add<ScreenCanvas>();
        canvas.LeastSize = {640, 360};
        Text& text = canvas.Object().AddChild("text").Add<Text>();
        text.Style.Size = 20;
        text.Set("<link=\"https://a.example\">one</link>, <link=\"b\">another</link>");
        text.Rect().Place(Anchor::UpperLeft, {0, 0}, {400, 100});
        auto& opener = text.Object().Add<RichTextLinkOpener>();
        opener.NormalColor = "blue";
        opener.HoverColor = "white";
        opener.ClickedColor = "red";
        opener.Open = [&opened](const std::string& address) {
            opened.push_back(address);
            return true;
        };
    });
    player.Wait();
    EXPECT_EQ(
        player.TextOf("text"),
        "<link=\"https://a.example\"><color=blue>one</color></link>, <link=\"b\"><color=blue>another</color></link>");
    // On a canvas at its least height of 360, y = 310 is 50 below the top, halfway down the text's
    // 100.
    player.Press(Vector2{10, 310});
    EXPECT_EQ(opened, (std::vector<std::string>{"https://a.example"}));
    EXPECT_EQ(
        player.TextOf("text"),
        "<link=\"https://a.example\"><color=red>one</color></link>, <link=\"b\"><color=blue>another</color></link>");
    // Still inside the text's box, which is 400 wide, but to the right of its last letter, so no
    // link is hit.
    player.Press(Vector2{390, 310});
    EXPECT_EQ(opened.size(), 1u);
}
