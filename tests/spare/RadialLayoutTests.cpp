/*
 * Lays out buttons on an arc of 180 degrees and works their angles out again from where they ended
 * up, to check the spacing of few and of many buttons and the treatment of hidden ones.
 */
#include "base/Clock.h"
#include "engine/layout/Layout.h"
#include "engine/scene/Scenes.h"
#include "spare/look/ButtonRadialLayout.h"

#include <gtest/gtest.h>

TEST(ButtonRadialLayout, FewButtonsStandSideBySideInTheMiddleOfTheirArc)
{
    Clock time{Clock::Run::Stepped};
    Container services;
    Scenes scenes{services, time};
    SceneObject& root = *scenes.Open("Layout", [](Scene& scene) { scene.AddObject("root").NeedRect(); }).Roots()[0];
    const auto addButton = [&root]() -> SceneObject& {
        SceneObject& button = root.AddChild("button");
        button.Rect()->SetSizeDelta({10, 10});
        return button;
    };
    auto& group = root.Add<ButtonRadialLayout>();
    group.Distance = 100;
    group.EndAngle = 180;
    // A button sits Distance from the centre, so X = 100 * cos(angle): X = 50 gives 60 degrees.
    // Rounding keeps 59.99 from turning into 59.
    const auto angles = [&] {
        Layout::RebuildNow(root);
        std::vector<int> all;
        for (const auto& child : root.Children())
            if (const Vector2 place = child->Rect()->AnchoredPosition(); child->IsActive())
                all.push_back(static_cast<int>(std::lround(std::acos(place.X / group.Distance) * 180 / M_PI)));
        return all;
    };
    addButton();
    EXPECT_EQ(angles(), (std::vector{90}));
    SceneObject& second = addButton();
    EXPECT_EQ(angles(), (std::vector{60, 120}));
    second.SetActive(false);
    EXPECT_EQ(angles(), (std::vector{60})) << "its place is kept";
    group.OnlyLayoutVisible = true;
    EXPECT_EQ(angles(), (std::vector{90}));
    second.SetActive(true);
    for (int i = 0; i < 4; ++i)
        addButton();
    // Six buttons leave five gaps of 180 / 5 = 36 and reach both ends of the arc.
    EXPECT_EQ(angles(), (std::vector{0, 36, 72, 108, 144, 180}));
}
