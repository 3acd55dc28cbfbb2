#include "engine/framework/RichTextLinkOpener.h"

#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Build.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

TEST(RichTextLinkOpener, OpensWhatIsPressedAndRemembersIt)
{
    Engine engine(TestOptions());
    ScriptedPlayer player(engine);
    std::vector<std::string> opened;
    engine.Scenes.Open("links", [&](Scene& scene) {
        auto& canvas = AddScreenCanvas(scene, "canvas");
        canvas.LeastSize = {640, 360};
        Text& text =
            AddText(canvas.Object(), "text", "<link=\"https://a.example\">one</link>, <link=\"b\">another</link>", 20);
        text.Rect().Place(Anchor::UpperLeft, {0, 0}, {400, 100});
        text.Style.Alignment = TextAlignment::Left;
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
    player.Press(Vector2{10, 310});
    EXPECT_EQ(opened, (std::vector<std::string>{"https://a.example"}));
    EXPECT_EQ(
        player.TextOf("text"),
        "<link=\"https://a.example\"><color=red>one</color></link>, <link=\"b\"><color=blue>another</color></link>");
    player.Press(Vector2{390, 310});
    EXPECT_EQ(opened.size(), 1u);
}
