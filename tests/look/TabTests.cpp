/*
 * Checks three kinds of tab container by which contents they leave active. Open builds a scene
 * with a bar and a page, AddTabFor puts a tab into the bar and its content into the page, and
 * Shown reads back the active contents. A test then presses tabs, hides them or sets the
 * container's value, and compares the names.
 */
#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/tabs/SimpleUITab.h"
#include "look/tabs/UITabbedPanel.h"
#include "look/tabs/UIValueTab.h"

#include <gtest/gtest.h>

namespace
{
struct Tabs : testing::Test {
    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};

    // The builder gets a bar for the tabs and a page for what they show.
    void Open(const std::function<void(SceneObject& bar, SceneObject& page)>& build)
    {
        Game.Scenes.CloseAll();
        Game.Scenes.Open("Tabs", [&](Scene& scene) {
            SceneObject& canvas = AddScreenCanvas(scene, "Canvas").Object();
            build(AddTabBar(canvas, "Bar"), AddPanel(canvas, "Page", {500, 400}));
        });
        Player.Wait();
    }
    // The contents that are shown.
    std::string Shown() const
    {
        std::string names;
        // The names are joined without a gap, so two contents shown at once give "about Oneabout
        // Two" and fail the comparison.
        for (const auto& content : Player.Find("Page").Children())
            names += content->IsActive() ? content->Name : "";
        return names;
    }
};

template <class Tab>
Tab& AddTabFor(SceneObject& bar, SceneObject& page, const std::string& name,
               const std::function<void(Tab&)>& setUp = {})
{
    Button& button = AddTab(bar, name, {name, "Pictures/hud/star"});
    SceneObject& content = page.AddChild("about " + name);
    return button.Object().AddWith<Tab>([&](Tab& tab) {
        tab.Button = &button;
        // Tab types differ in the field that holds their content: those with a ContentRoot get its
        // rect, the others the object itself.
        if constexpr (requires { tab.ContentRoot; })
            tab.ContentRoot = content.Rect();
        else
            tab.Content = &content;
        if (setUp)
            setUp(tab);
    });
}

using WordTab = UIValueTab<std::string>;
} // namespace

TEST_F(Tabs, APanelShowsOneContentAtATime)
{
    int told = 0;
    UITabbedPanel* panel = nullptr;
    Open([&](SceneObject& bar, SceneObject& page) {
        panel = &page.Add<UITabbedPanel>();
        panel->Viewport = page.Rect();
        panel->TabButtons = {&AddTabFor<UITabButton>(bar, page, "One"), &AddTabFor<UITabButton>(bar, page, "Two")};
        // Subscribed while the scene is built, so the first opening of One is counted as well: One
        // and Two make 2, and the second press on Two adds nothing.
        panel->OnTabBecameActive.Subscribe([&told] { ++told; });
    });
    EXPECT_EQ(Shown(), "about One") << "the first, without a default";
    EXPECT_TRUE(Player.Find("One/Chosen").IsActive());
    Player.Press("Two");
    Player.Press("Two");
    EXPECT_EQ(Shown(), "about Two");
    EXPECT_FALSE(Player.Find("One/Chosen").IsActive());
    EXPECT_EQ(told, 2) << "a second press changes nothing";
}

TEST_F(Tabs, TheDefaultTabStepsInWhenTheActiveOneGoes)
{
    Open([&](SceneObject& bar, SceneObject& page) {
        auto& container = bar.Add<SimpleUITabContainer>();
        AddTabFor<SimpleUITab>(bar, page, "One");
        // The default is deliberately not the first tab, so the checks can tell "the default" from
        // "the first that is left".
        container.DefaultTab = &AddTabFor<SimpleUITab>(bar, page, "Two");
        AddTabFor<SimpleUITab>(bar, page, "Three");
    });
    EXPECT_EQ(Shown(), "about Two");
    Player.Press("Three");
    EXPECT_EQ(Shown(), "about Three");
    Player.Find("Three").SetActive(false);
    EXPECT_EQ(Shown(), "about Two");
    // Now the default itself goes, with Three already hidden, so the container has to choose by
    // order.
    Player.Find("Two").SetActive(false);
    EXPECT_EQ(Shown(), "about One") << "the first that is left";
}

TEST_F(Tabs, ATabOpensWhileItsValueIsTheActiveOne)
{
    const UIValueTabContainer<std::string>* container = nullptr;
    Open([&](SceneObject& bar, SceneObject& page) {
        // Default is what the container falls back to when the tab of the active value goes. It is
        // "home", as is the value set next.
        container = &bar.AddWith<UIValueTabContainer<std::string>>([](auto& made) { made.Default = "home"; });
        container->ActiveValue().Set("home");
        for (const char* name : {"home", "items", "party"})
            AddTabFor<WordTab>(bar, page, name, [name](WordTab& tab) { tab.Value = name; });
    });
    EXPECT_EQ(Shown(), "about home");
    // Value and tabs drive each other: setting the value opens its tab, and pressing a tab sets
    // the value.
    container->ActiveValue().Set("party");
    EXPECT_EQ(Shown(), "about party");
    Player.Press("items");
    EXPECT_EQ(container->ActiveValue().Value(), "items");
    // The active tab disappears without any value being set by the test, so the fallback to "home"
    // must come from the container.
    Player.Find("items").SetActive(false);
    EXPECT_EQ(Shown(), "about home");
}
