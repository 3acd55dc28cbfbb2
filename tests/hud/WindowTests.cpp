#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/ScreenCanvas.h"
#include "hud/windows/DismissableOverlayManager.h"
#include "hud/windows/SimpleUIErrorModal.h"
#include "hud/windows/UIDismissableFullscreenOverlay.h"
#include "hud/windows/UIDismissableOverlayMarker.h"
#include "hud/windows/UIEscapeController.h"
#include "hud/windows/UIStackableModal.h"
#include "hud/windows/UIWindow.h"

#include <gtest/gtest.h>

namespace
{
struct Windows : testing::Test, IBackNavigation {
    Engine Game{TestOptions()};
    ScriptedPlayer Player{Game};
    int StepsBack = 0;
    DismissableOverlayManager* Overlays = nullptr;
    SceneObject* Canvas = nullptr;
    ModalUI* Modals = nullptr;

    bool CanGoBack() const override { return true; }
    void GoBack() override { ++StepsBack; }

    void SetUp() override
    {
        Scene& scene = Game.Scenes.Open("Windows", [this](Scene& made) {
            Canvas = &made.AddObject("Canvas");
            Canvas->Add<ScreenCanvas>();
            Overlays = &Canvas->Add<DismissableOverlayManager>();
            Canvas->Add<UIEscapeController>();
            made.Services().Bind<ModalUI>().Single();
            made.Services().Bind<IBackNavigation>().Instance(*this);
            made.Services().Bind<DismissableOverlayManager>().Instance(*Overlays);
        });
        Modals = &scene.Services().Get<ModalUI>();
        Player.Wait();
    }
    UIWindow& AddWindow(const std::string& name)
    {
        UIWindow& window = AddUIWindow(*Canvas, name, name, {300, 200});
        window.Object().SetActive(false);
        return window;
    }
};

class Panel final : public UIStackableModal
{
};
} // namespace

TEST_F(Windows, EscapeClosesTheNewestWindowAndThenGoesBack)
{
    UIWindow& first = AddWindow("First");
    UIWindow& second = AddWindow("Second");
    int dismissals = 0;
    second.OnDismissed.Subscribe([&] { ++dismissals; });
    first.Show();
    second.Show();
    EXPECT_TRUE(Modals->IsTopModal(second));

    Player.Press(Key::Escape);
    EXPECT_FALSE(second.Object().IsActive());
    EXPECT_TRUE(first.Object().IsActive());
    EXPECT_EQ(dismissals, 1);
    Player.Press(Key::Escape);
    EXPECT_EQ(Modals->ModalCount(), 0);
    EXPECT_EQ(StepsBack, 0);
    Player.Press(Key::Escape);
    EXPECT_EQ(StepsBack, 1);
}

TEST_F(Windows, AWindowThatIsDestroyedIsNoModalAnyMore)
{
    UIWindow& window = AddWindow("Gone");
    window.Show();
    window.Show();
    window.Object().Destroy();
    EXPECT_EQ(Modals->ModalCount(), 0);
}

TEST_F(Windows, EscapeHidesOneStackedPanelAtATime)
{
    auto& later = Canvas->AddChild("Later").Add<Panel>();
    auto& earlier = Canvas->AddChild("Earlier").Add<Panel>();
    Player.Wait();
    earlier.Show();
    later.Show(); // on top, although it updates first
    Player.Press(Key::Escape);
    EXPECT_TRUE(earlier.IsTopModal());
    earlier.Object().Destroy();
    later.Show();
    EXPECT_TRUE(later.IsTopModal());
}

TEST_F(Windows, OverlaysStandAboveEachOtherAndCloseByATapBesideThem)
{
    const auto raise = [this](const char* name, bool destroys) -> UIDismissableFullscreenOverlay& {
        SceneObject& content = Canvas->AddChild(name);
        content.Rect()->SetSizeDelta({100, 100});
        return Overlays->RaiseOverlay(content, destroys);
    };
    UIDismissableFullscreenOverlay& first = raise("first", true);
    EXPECT_EQ(first.SortingOrder(), 2);
    SceneObject* kept = raise("second", false).Content();
    Player.Wait();

    Player.Press(Vector2{5, 5}); // meets the upper one
    EXPECT_EQ(kept->Parent(), Canvas);
    EXPECT_FALSE(kept->IsActive());
    EXPECT_EQ(raise("third", true).SortingOrder(), 4);

    first.Dismissable = false;
    Player.Wait();
    Player.Press(Vector2{5, 5});
    Player.Press(Vector2{5, 5});
    EXPECT_EQ(first.Content()->Name, "first") << "it takes no tap";
    first.Dismiss();
    EXPECT_EQ(raise("fourth", true).SortingOrder(), 2);
}

TEST_F(Windows, AMessageFitsItsWordsAndCanBeShownAgain)
{
    SimpleUIErrorModal& message = AddSimpleUIErrorModal(*Canvas);
    message.Show("Oh no", "Short.");
    const float low = message.Rect().Size().Y;
    message.Hide();
    EXPECT_FALSE(message.Object().IsActive());
    message.Show("Oh no",
                 "A much longer story that goes on for a while, and then some more, until it needs several lines "
                 "in which everything is told that could be told about what went wrong.");
    EXPECT_GT(message.Rect().Size().Y, low);
    EXPECT_EQ(Player.TextOf("Message"), "Oh no");
    Player.Press("Message/Close");
    EXPECT_FALSE(message.Object().IsActive());
}
