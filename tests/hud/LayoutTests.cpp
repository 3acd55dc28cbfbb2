#include "base/Clock.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/Layout.h"
#include "engine/scene/Scenes.h"
#include "hud/layout/UIFlexSpanLayoutGroup.h"
#include "hud/layout/UIFlexibleColumnLayoutGroup.h"
#include "hud/layout/UIGridSpanLayoutGroup.h"

#include <gtest/gtest.h>

namespace
{
struct HudLayouts : testing::Test {
    Clock Time{Clock::Run::Stepped};
    Container Services;
    Scenes All{Services, Time};
    SceneObject& Root = *All.Open("Layout", [](Scene& scene) { scene.AddObject("root").NeedRect(); }).Roots()[0];

    void SetUp() override { Root.Rect()->Place(Anchor::LowerLeft, {0, 0}, {320, 100}); }

    SceneObject& AddBox(float width, float height)
    {
        SceneObject& box = Root.AddChild("box");
        box.Rect()->SetSizeDelta({width, height});
        return box;
    }
    // "x,y wxh" of each child, from the upper left corner of the group.
    std::string Places()
    {
        Layout::RebuildNow(Root);
        std::string places;
        const Rectangle outer = Root.Rect()->Area();
        for (const auto& child : Root.Children()) {
            const Rectangle area = child->Rect()->Area().Moved(child->LocalPosition().Flat());
            char text[64];
            std::snprintf(text, sizeof text, "%s%g,%g %gx%g", places.empty() ? "" : " | ", area.X - outer.X,
                          outer.Top() - area.Top(), area.Width, area.Height);
            places += text;
        }
        return places;
    }
};
} // namespace

TEST_F(HudLayouts, ColumnsAreEquallyWideAndRowsAsHighAsTheirHighestChild)
{
    auto& group = Root.Add<UIFlexibleColumnLayoutGroup>();
    group.Columns = 2;
    group.HorizontalSpacing = 20;
    group.VerticalSpacing = 5;
    for (const float height : {10.0f, 30.0f, 20.0f})
        AddBox(1, height);
    EXPECT_EQ(Places(), "0,0 150x10 | 170,0 150x30 | 0,35 150x20");
    EXPECT_EQ(Root.Rect()->Size().Y, 55);

    group.Columns = 0; // is refused, and nothing moves
    EXPECT_EQ(Places(), "0,0 150x10 | 170,0 150x30 | 0,35 150x20");
}

TEST_F(HudLayouts, FlexSpanSharesOutTheRoomThatIsLeft)
{
    auto& group = Root.Add<UIFlexSpanLayoutGroup>();
    group.Spacing = 10;
    AddBox(1, 1).Add<FixedSize>().Width = 100;
    AddBox(1, 1).Add<UIFlexSpanLayoutElement>().FlexGrowProportion = 1;
    AddBox(1, 1).Add<UIFlexSpanLayoutElement>().FlexGrowProportion = 3;
    EXPECT_EQ(Places(), "0,0 100x100 | 110,0 50x100 | 170,0 150x100");

    Root.Rect()->SetWidth(100); // no room left: everybody gets just the base size
    EXPECT_EQ(Places(), "0,0 100x100 | 110,0 0x100 | 120,0 0x100");
}

TEST_F(HudLayouts, GridCellsCountFromTheSideOfTheAlignment)
{
    auto& group = Root.Add<UIGridSpanLayoutGroup>();
    group.Cols = 3;
    group.Rows = 2;
    group.GutterSize = 10; // cells of 100 x 45
    struct Case {
        Vector2 Align;
        int Column, Row, ColumnSpan;
    };
    for (const Case& c : {Case{Anchor::UpperLeft, 1, 0, 2}, Case{Anchor::UpperRight, 0, 1, 1},
                          Case{Anchor::LowerRight, 1, 0, 1}, Case{Anchor::Center, 0, 0, 1}}) {
        auto& element = AddBox(1, 1).Add<UIGridSpanLayoutElement>();
        element.GridAlignment = c.Align;
        element.ColStartIndex = c.Column;
        element.RowStartIndex = c.Row;
        element.ColSpan = c.ColumnSpan;
    }
    AddBox(7, 7); // says nothing, and is left alone
    EXPECT_EQ(Places(), "110,0 210x45 | 220,55 100x45 | 110,55 100x45 | 110,27.5 100x45 | 156.5,46.5 7x7");
}
