#include "editor/TestEditor.h"
#include "engine/ui/Image.h"

#include <gtest/gtest.h>

using namespace QvEd;

namespace
{
// The bars that are there now, and which of them lie over others or outside the screen.
std::string FindCrowdedBars(TestEditor& editor)
{
    std::string crowded;
    std::vector<std::pair<std::string, Rectangle>> bars;
    const Vector2 screen = editor.Engine.Screen.Size();
    for (const auto& bar : editor.Player.Find("Editor/Safe").Children()) {
        if (!bar->IsActive() || !bar->Get<Image>())
            continue;
        const Rectangle area = bar->Rect()->Area();
        const Rectangle seen =
            Rectangle::Between(bar->ToWorld().Point(area.Lower()).Flat(), bar->ToWorld().Point(area.Upper()).Flat());
        if (seen.X < 0 || seen.Y < 0 || seen.Right() > screen.X || seen.Top() > screen.Y)
            crowded += bar->Name + " leaves the screen. ";
        for (const auto& [name, other] : bars)
            if (other.Overlaps(seen))
                crowded += bar->Name + " lies over " + name + ". ";
        bars.emplace_back(bar->Name, seen);
    }
    return bars.empty() ? "There are none." : crowded;
}
} // namespace

TEST(Bars, HaveRoomOnEveryScreen)
{
    for (const auto& [width, height] : {std::pair(844, 390), std::pair(1280, 720), std::pair(1024, 768)}) {
        TestEditor editor(width, height);
        const auto check = [&](std::initializer_list<const char*> pressed) {
            editor.Choose(pressed);
            editor.Player.Wait();
            EXPECT_EQ(FindCrowdedBars(editor), "") << *(pressed.end() - 1) << " at " << width;
            editor.SavePicture(std::to_string(width) + "_" + std::string(*(pressed.end() - 1)).substr(6));
        };
        check({"Tools/Terrain"});
        check({"Tools/Objects", "ObjectTools/Add", "Kinds/Prop"});
        check({"Teams/Player", "Kinds/Nexus"});
        check({"Kinds/Resource Patch"});
    }
}

TEST(Bars, ChangeHowTheMapLooks)
{
    TestEditor editor;
    editor.Choose({"Tools/Objects", "ObjectTools/Add", "Kinds/Prop", "Props/Rock"});
    editor.Press({5, 5});
    SceneObject& props = editor.Player.Find("Map/Objects");
    const auto height = [&props] { return props.Find("Prop/Rock")->Position().Y; };
    EXPECT_FLOAT_EQ(height(), 0);

    editor.Choose({"Tools/Terrain", "Terrains/Ground"});
    editor.Player.Press(editor.Player.PlaceOf("Height/Slider") + Vector2{150, 0});
    EXPECT_GT(height(), 0.5f);
    editor.Choose({"Terrains/Pit"});
    editor.Press({5, 5});
    EXPECT_LT(height(), 0) << "it follows its ground";

    editor.Player.Press("Environment/Choice");
    editor.Player.Wait();
    editor.Player.Press("Content/env_frost");
    editor.Player.Wait();
    EXPECT_LT(height(), 0) << "each environment has heights of its own";
    editor.SavePicture("frost");
}
