/*
 * Checks how rectangles are placed by their anchors, and how layouts arrange children and get
 * rebuilt. The tests hang boxes below one root of 400 x 200, and Places writes the outcome as text
 * to compare with positions worked out by hand. A layout takes effect when RebuildChanged runs, so
 * the tests call it after a change. The last test counts how often it rebuilds a pair of nested
 * layouts.
 */
#include "base/Clock.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/FixedSize.h"
#include "engine/layout/GridLayout.h"
#include "engine/layout/Layout.h"
#include "engine/layout/RowLayout.h"
#include "engine/scene/Scenes.h"
#include <gtest/gtest.h>

namespace
{
struct Layouts : testing::Test {
    Clock Time{Clock::Run::Stepped};
    Container Services;
    Scenes All{Services, Time};
    SceneObject& Root = *All.Open("Layout", [](Scene& scene) { scene.AddObject("root").NeedRect(); }).Roots()[0];

    void SetUp() override { Root.Rect()->Place(Anchor::LowerLeft, {0, 0}, {400, 200}); }
    static SceneObject& AddBox(SceneObject& parent, float width, float height)
    {
        SceneObject& box = parent.AddChild("box" + std::to_string(parent.Children().size()));
        box.Rect()->SetSizeDelta({width, height});
        return box;
    }
    // "x,y wxh" of each child, from the upper left corner of the parent.
    static std::string Places(const SceneObject& parent)
    {
        std::string places;
        const Rectangle outer = parent.Rect()->Area();
        for (const auto& child : parent.Children()) {
            // Area counts from the object's own position, so the local position moves it into the
            // parent's coordinates. There y points up, hence the difference of the tops below.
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

TEST_F(Layouts, RectanglesFollowAnchorsPivotAndParent)
{
    struct Case {
        const char* What;
        std::function<void(UIRect& rect)> Set;
        const char* Expected;
    };
    // Anchors are shares of the parent: 0.25 to 0.75 of 400 is 200 wide from x = 100, and 0 to 0.5
    // of 200 is the lower half, 100 from the top. Fill takes the margins left, right, bottom, top:
    // 400 - 1 - 2 = 397 and 200 - 3 - 4 = 193.
    const Case cases[] = {
        {"centred at first", [](UIRect&) {}, "150,50 100x100"},
        {"pinned", [](UIRect& rect) { rect.Place(Anchor::UpperRight, {-10, -20}, {50, 30}); }, "340,20 50x30"},
        {"filling", [](UIRect& rect) { rect.Fill(1, 2, 3, 4); }, "1,4 397x193"},
        {"a share",
         [](UIRect& rect) { rect.SetPivot({1, 0}).SetAnchors({0.25f, 0}, {0.75f, 0.5f}).SetSizeDelta({0, 0}); },
         "100,100 200x100"},
        {"sized with the anchors kept", [](UIRect& rect) { rect.Fill().SetWidth(100); }, "150,0 100x200"},
        {"moved by its local position",
         [](UIRect& rect) {
             rect.Place(Anchor::LowerLeft, {0, 0}, {10, 10});
             // The third coordinate stays with the object and is no part of the anchored position.
             // The upper edge comes to 50 + 10 = 60, so 200 - 60 = 140 from the top.
             rect.Object().SetLocalPosition({40, 50, 7});
             EXPECT_EQ(rect.AnchoredPosition(), Vector2(40, 50));
             EXPECT_EQ(rect.Object().Position(), Vector3(40, 50, 7));
         },
         "40,140 10x10"},
    };
    for (const Case& c : cases) {
        SceneObject& child = Root.AddChild("child");
        c.Set(*child.Rect());
        EXPECT_EQ(Places(Root), c.Expected) << c.What;
        // Places lists whatever children are there, so one left behind would show up in the next
        // case.
        child.Destroy();
    }
    SceneObject& half = Root.AddChild("half");
    half.Rect()->Fill();
    SceneObject& inner = half.AddChild("inner");
    inner.Rect()->Fill();
    EXPECT_EQ(inner.Rect()->Size(), Vector2(400, 200));
    Root.Rect()->SetWidth(500);
    EXPECT_EQ(inner.Rect()->Size(), Vector2(500, 200)) << "a change above reaches everything below";

    SceneObject& outside = Root.GetScene().AddObject("outside");
    SceneObject& below = outside.AddChild("below");
    below.SetLocalPosition({7, 8, 0});
    outside.SetParent(&Root);
    ASSERT_TRUE(below.Rect()) << "what comes onto a canvas gets rectangles";
    EXPECT_EQ(below.LocalPosition(), Vector3(7, 8, 0));
}

TEST_F(Layouts, ArrangeTheirChildren)
{
    struct Case {
        const char* What;
        std::function<void()> Build;
        const char* Expected;
    };
    const Case cases[] = {
        {"row",
         [this] {
             // The second box starts after padding, first box and spacing: 5 + 50 + 10 = 65.
             auto& row = Root.Add<RowLayout>();
             row.Spacing = 10;
             row.Padding = {5, 5, 7, 7};
             AddBox(Root, 50, 20);
             AddBox(Root, 60, 30);
         },
         "5,7 50x20 | 65,7 60x30"},
        {"aligned column",
         [this] {
             // Both boxes together are 50 high, so the column starts at 200 - 50 = 150, and each
             // box ends at x = 400.
             Root.Add<ColumnLayout>().Align = Anchor::LowerRight;
             AddBox(Root, 50, 20);
             AddBox(Root, 60, 30);
         },
         "350,150 50x20 | 340,170 60x30"},
        {"the flexible one takes what is left",
         [this] {
             Root.Add<RowLayout>().Stretch = true;
             AddBox(Root, 50, 20);
             // The neighbours take 50 and 100, which leaves 400 - 150 = 250 for this one instead
             // of its 60.
             AddBox(Root, 60, 30).Add<FixedSize>().FlexibleWidth = 1;
             AddBox(Root, 0, 0).Add<FixedSize>().Width = 100;
         },
         "0,0 50x200 | 50,0 250x200 | 300,0 100x200"},
        {"inactive and ignored ones are left out",
         [this] {
             Root.Add<RowLayout>();
             // The layout passes over this box and the next, so they keep their centred places,
             // here (400 - 50) / 2 = 175, and the third box starts at 0.
             AddBox(Root, 50, 20).SetActive(false);
             AddBox(Root, 60, 30).Add<FixedSize>().Ignored = true;
             AddBox(Root, 70, 40);
         },
         "175,90 50x20 | 170,85 60x30 | 0,0 70x40"},
        {"grid",
         [this] {
             auto& grid = Root.Add<GridLayout>();
             // Two cells need 150 + 10 + 150 = 310 of the 400. A third would need 470, so it goes
             // to the next row at 50 + 5 = 55.
             grid.CellSize = {150, 50};
             grid.Spacing = {10, 5};
             for (int i = 0; i < 3; i++)
                 AddBox(Root, 1, 1);
         },
         "0,0 150x50 | 160,0 150x50 | 0,55 150x50"},
    };
    for (const Case& c : cases) {
        c.Build();
        Layout::RebuildChanged(All.GetHooks());
        EXPECT_EQ(Places(Root), c.Expected) << c.What;
        // Relies on Destroy taking the child out of the list at once; otherwise this would not
        // end.
        while (!Root.Children().empty())
            Root.Children()[0]->Destroy();
        Root.Get<LayoutController>()->Destroy();
    }
}

TEST_F(Layouts, AreRebuiltOnlyWhenSomethingChanged)
{
    struct Counter final : RowLayout {
        void SetLayout(int axis) override
        {
            // A rebuild runs for axis 0 and for axis 1, so adding the axis counts it once.
            Rebuilds += axis;
            RowLayout::SetLayout(axis);
            if (std::exchange(MarksItself, false))
                MarkLayout();
        }
        int Rebuilds = 0;
        bool MarksItself = false;
    };
    auto& outer = Root.Add<Counter>();
    SceneObject& group = AddBox(Root, 10, 10);
    auto& inner = group.Add<Counter>();
    group.Add<FitContent>();
    SceneObject& box = AddBox(group, 30, 20);

    struct Case {
        const char* What;
        std::function<void()> Change;
        int OuterRebuilds;
        int InnerRebuilds;
    };
    // The cases build on one another: the box stays hidden and the padding stays set. A change
    // inside the group reaches the outermost working layout too, so both are rebuilt, until outer
    // is switched off and inner stands alone.
    const Case cases[] = {
        {"new", [] {}, 1, 1},
        {"nothing", [] {}, 0, 0},
        {"child added below", [&] { AddBox(group, 40, 10); }, 1, 1},
        {"child hidden", [&] { box.SetActive(false); }, 1, 1},
        {"padding", [&] { inner.Padding.Left = 4; }, 1, 1},
        {"own size of the outermost", [&] { Root.Rect()->SetWidth(300); }, 1, 1},
        {"own size within a group", [&] { group.Rect()->SetWidth(77); }, 0, 0},
        {"the group switched off", [&] { outer.SetEnabled(false); }, 0, 1},
        {"own size within one that is off", [&] { group.Rect()->SetWidth(66); }, 0, 1},
    };
    for (const Case& c : cases) {
        outer.Rebuilds = inner.Rebuilds = 0;
        c.Change();
        Layout::RebuildChanged(All.GetHooks());
        // The second call must find nothing left to do, or the counts would come out too high.
        Layout::RebuildChanged(All.GetHooks());
        EXPECT_EQ(outer.Rebuilds, c.OuterRebuilds) << c.What;
        EXPECT_EQ(inner.Rebuilds, c.InnerRebuilds) << c.What;
    }
    inner.MarksItself = true;
    inner.MarkLayout();
    for (const int rebuilds : {1, 1, 0}) {
        inner.Rebuilds = 0;
        Layout::RebuildChanged(All.GetHooks());
        EXPECT_EQ(inner.Rebuilds, rebuilds) << "a mark that is set meanwhile counts for the next frame";
    }
    // The hidden box takes no room: padding 4 + 40 of the remaining box = 44, and its height of
    // 10.
    Layout::RebuildNow(group);
    EXPECT_EQ(group.Rect()->Size(), Vector2(44, 10));
}
