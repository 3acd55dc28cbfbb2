/*
 * Checks two parts of the hub: a focus flag that reports changes, and a manager that takes panels
 * into its own container.
 */
#include "base/Clock.h"
#include "engine/scene/Scenes.h"
#include "spare/hub/CavernHubFocusMoment.h"
#include "spare/hub/CavernHubUIPanelManager.h"

#include <gtest/gtest.h>

TEST(CavernHubFocusMoment, TellsOfChangesAlone)
{
    CavernHubFocusMoment moment;
    std::string told;
    moment.OnFocusChange.Subscribe([&told](bool isFocused) { told += isFocused ? '+' : '-'; });
    // Ending a focus that has not begun and starting one twice tell nothing, so two of the four
    // calls are heard.
    moment.EndFocus();
    moment.StartFocus();
    moment.StartFocus();
    EXPECT_TRUE(moment.IsFocused());
    moment.EndFocus();
    EXPECT_EQ(told, "+-");
}

TEST(CavernHubUIPanelManager, TakesPanelsAsTheyAreLaidOut)
{
    Clock time{Clock::Run::Stepped};
    Container services;
    Scenes scenes{services, time};
    Scene& scene = scenes.Open("Hub", [](Scene& hub) { hub.AddObject("Panels").Add<CavernHubUIPanelManager>(); });
    auto& panels = *scene.Find("Panels")->Get<CavernHubUIPanelManager>();
    SceneObject& shop = scene.AddObject("Shop");
    // The margin of 10 on both sides has to survive the move to the new parent, hence a width
    // smaller by 20.
    shop.NeedRect().Fill(10);
    panels.ShowPanel(shop);
    EXPECT_EQ(shop.Parent(), &panels.UIContainerTransform().Object());
    EXPECT_EQ(shop.Rect()->Area().Width, panels.UIContainerTransform().Area().Width - 20);
}
