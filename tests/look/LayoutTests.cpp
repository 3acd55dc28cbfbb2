/*
 * Checks the arithmetic of the layout groups on a bare scene, without an engine or a screen. Each
 * test adds one group to Root, which is 320 wide and 100 high, gives it boxes as children and
 * calls ExpectPlaces. That rebuilds the layout at once and compares the children in the order they
 * were added, so the expected list must have the same order and length.
 */
#include "base/Clock.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/Layout.h"
#include "engine/scene/Scenes.h"
#include "look/layout/UIFlexSpanLayoutGroup.h"
#include "look/layout/UIFlexibleColumnLayoutGroup.h"
#include "look/layout/UIGridSpanLayoutGroup.h"

#include <gtest/gtest.h>

namespace
{
struct Layouts : testing::Test {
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
    // Where the children stand, each as {from the left, from the top, width, height}.
    void ExpectPlaces(const std::vector<Rectangle>& expected)
    {
        Layout::RebuildNow(Root);
        const Rectangle outer = Root.Rect()->Area();
        ASSERT_EQ(Root.Children().size(), expected.size());
        for (std::size_t i = 0; i < expected.size(); ++i) {
            const SceneObject& child = *Root.Children()[i];
            // A child's area is relative to its own origin; adding its local position brings it
            // into the coordinates of Root, where outer lies.
            const Rectangle area = child.Rect()->Area().Moved(child.LocalPosition().Flat());
            EXPECT_FLOAT_EQ(area.X - outer.X, expected[i].X) << i;
            // Y grows upwards here, while the expected values count down from the top, so the
            // upper edges are subtracted the other way round.
            EXPECT_FLOAT_EQ(outer.Top() - area.Top(), expected[i].Y) << i;
            EXPECT_FLOAT_EQ(area.Width, expected[i].Width) << i;
            EXPECT_FLOAT_EQ(area.Height, expected[i].Height) << i;
        }
    }
};
} // namespace

TEST_F(Layouts, ColumnsAreEquallyWideAndRowsAsHighAsTheirHighestChild)
{
    auto& group = Root.Add<UIFlexibleColumnLayoutGroup>();
    group.Columns = 2;
    group.HorizontalSpacing = 20;
    group.VerticalSpacing = 5;
    for (const float height : {10.0f, 30.0f, 20.0f})
        AddBox(1, height);
    // Two columns share 320 - 20, which is 150 each, and the second starts at 150 + 20 = 170. The
    // first row is as high as its 30 high child, so the next one starts at 30 + 5 = 35 and the
    // group ends at 35 + 20 = 55.
    ExpectPlaces({{0, 0, 150, 10}, {170, 0, 150, 30}, {0, 35, 150, 20}});
    EXPECT_EQ(Root.Rect()->Size().Y, 55);

    group.Columns = 0; // is refused, and nothing moves
    ExpectPlaces({{0, 0, 150, 10}, {170, 0, 150, 30}, {0, 35, 150, 20}});
}

TEST_F(Layouts, FlexSpanSharesOutTheRoomThatIsLeft)
{
    auto& group = Root.Add<UIFlexSpanLayoutGroup>();
    group.Spacing = 10;
    AddBox(1, 1).Add<FixedSize>().Width = 100;
    AddBox(1, 1).Add<UIFlexSpanLayoutElement>().FlexGrowProportion = 1;
    AddBox(1, 1).Add<UIFlexSpanLayoutElement>().FlexGrowProportion = 3;
    // Of the 320, the fixed 100 and two gaps of 10 leave 200, shared 1 to 3 as 50 and 150. The
    // height of 1 gives way to the full 100.
    ExpectPlaces({{0, 0, 100, 100}, {110, 0, 50, 100}, {170, 0, 150, 100}});

    // 100 - 100 - 20 is below zero; the growing children get a width of 0, not a negative one, and
    // the gaps stay.
    Root.Rect()->SetWidth(100); // no room left: everybody gets just the base size
    ExpectPlaces({{0, 0, 100, 100}, {110, 0, 0, 100}, {120, 0, 0, 100}});
}

TEST_F(Layouts, GridCellsCountFromTheSideOfTheAlignment)
{
    auto& group = Root.Add<UIGridSpanLayoutGroup>();
    group.Cols = 3;
    group.Rows = 2;
    group.GutterSize = 10; // cells of 100 x 45
    struct Case {
        Vector2 Align;
        int Column, Row, ColumnSpan;
    };
    // Columns and rows count inwards from the aligned side. From the left, column 1 starts at 100
    // + 10 = 110, and a span of 2 covers 100 + 10 + 100 = 210. From the right, column 0 starts at
    // 220 and column 1 at 110; from below, row 0 starts 55 under the top. Centred, a cell stands
    // at (320 - 100) / 2 = 110 and (100 - 45) / 2 = 27.5.
    for (const Case& c : {Case{Anchor::UpperLeft, 1, 0, 2}, Case{Anchor::UpperRight, 0, 1, 1},
                          Case{Anchor::LowerRight, 1, 0, 1}, Case{Anchor::Center, 0, 0, 1}}) {
        auto& element = AddBox(1, 1).Add<UIGridSpanLayoutElement>();
        element.GridAlignment = c.Align;
        element.ColStartIndex = c.Column;
        element.RowStartIndex = c.Row;
        element.ColSpan = c.ColumnSpan;
    }
    AddBox(7, 7); // says nothing, and is left alone
    ExpectPlaces(
        {{110, 0, 210, 45}, {220, 55, 100, 45}, {110, 55, 100, 45}, {110, 27.5f, 100, 45}, {156.5f, 46.5f, 7, 7}});
}
