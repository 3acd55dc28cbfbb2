#include "engine/TestEngine.h"
#include "engine/loop/ScriptedPlayer.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "look/Build.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "look/windows/UIDismissableFullscreenOverlay.h"
#include "look/windows/UIDismissableOverlayMarker.h"
#include "look/windows/UIEscapeController.h"
#include "look/windows/UIFullscreenOverlayBorder.h"
#include "look/windows/UIStackableModal.h"
#include "look/windows/UIWindow.h"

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
            made.Services().Bind<ModalUI>();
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

TEST_F(Windows, AllCanBeClosedAtOnceEvenWhoStaysInTheList)
{
    struct Stubborn final : IModalUI {
        void DismissModal() override { ++Calls; }
        int Calls = 0;
    } stubborn;
    UIWindow& window = AddWindow("Window");
    std::vector<int> counts;
    Modals->ModalCountObservable().Subscribe([&](int count) { counts.push_back(count); });
    window.Show();
    window.Show();
    Modals->AddToModalList(stubborn);
    EXPECT_FALSE(Modals->IsTopModal(window));
    Modals->RemoveAllModals();
    EXPECT_EQ(stubborn.Calls, 1);
    EXPECT_EQ(counts, (std::vector<int>{0, 1, 2, 3, 2, 1, 0}));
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

TEST_F(Windows, EscapeClosesPanelsAndWindowsInOneOrder)
{
    UIWindow& below = AddWindow("Below");
    UIWindow& above = AddWindow("Above");
    auto& panel = Canvas->AddChild("Panel").Add<Panel>();
    Player.Wait();
    below.Show();
    panel.Show();
    above.Show();
    const auto open = [&] {
        return std::array{below.Object().IsActive(), UIStackableModal::IsAnyOpen(), above.Object().IsActive()};
    };
    for (const std::array left : {std::array{true, true, false}, {true, false, false}, {false, false, false}}) {
        EXPECT_EQ(StepsBack, 0);
        Player.Press(Key::Escape);
        EXPECT_EQ(open(), left);
    }
    Player.Press(Key::Escape);
    EXPECT_EQ(StepsBack, 1);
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
    first.Dismissable = false;
    Player.Press(Vector2{5, 5});
    SceneObject* kept = raise("second", false).Content();
    Player.Wait();
    Player.PressAtOnce(Vector2{5, 5});
    EXPECT_TRUE(kept->IsActive()) << "the press that opened it was a double one";

    Player.Press(Vector2{5, 5}); // meets the upper one
    EXPECT_EQ(kept->Parent(), Canvas);
    EXPECT_FALSE(kept->IsActive());
    EXPECT_EQ(raise("third", true).SortingOrder(), 4);

    Player.Press(Vector2{5, 5});
    Player.Press(Vector2{5, 5});
    EXPECT_EQ(first.Content()->Name, "first") << "it takes no tap";
    first.Dismiss();
    EXPECT_EQ(raise("fourth", true).SortingOrder(), 2);
}

TEST_F(Windows, ATapOnTheirTitleLeavesThemOpen)
{
    UIWindow& window = AddWindow("Options");
    window.Object().SetActive(true);
    Overlays->RaiseOverlay(window.Object(), false);
    Player.Wait(1);
    const Vector2 title = Player.PlaceOf("Options/Ribbon");
    Player.Press(title + Vector2{0, 10}); // above the window's edge
    EXPECT_TRUE(window.Object().IsActive());
    Player.Press(title + Vector2{0, 80});
    EXPECT_FALSE(window.Object().IsActive());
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
    message.Show("Again.");
    EXPECT_EQ(Player.TextOf("Message"), "Oh no") << "the title stays";
    Player.Press("Message/Close");
    EXPECT_FALSE(message.Object().IsActive());
}

TEST_F(Windows, AnOverlayOutlivesWhatItShowed)
{
    SceneObject& content = Canvas->AddChild("Content");
    auto& marker = content.Add<UIDismissableOverlayMarker>();
    marker.RaiseOverlay();
    marker.RaiseOverlay(); // the one that is there
    EXPECT_EQ(Canvas->GetAllBelow<UIDismissableFullscreenOverlay>().size(), 1U);
    content.Destroy();
    Player.Wait(0.4);
    Player.Press(Vector2{5, 5});
    EXPECT_TRUE(Canvas->GetAllBelow<UIDismissableFullscreenOverlay>().empty());
}

TEST_F(Windows, ABorderShowsOneThingAtATimeUntilItIsClosed)
{
    using enum UIFullscreenOverlayBorder::DismissBehaviourType;
    for (const auto behaviour : {SetInactive, Destroy}) {
        const Handle border = Canvas->Services().Instantiate<UIFullscreenOverlayBorder>(
            UIFullscreenOverlayBorderTemplate(behaviour), Canvas);
        int dismissals = 0;
        border->OnDismissed.Subscribe([&] { ++dismissals; });
        SceneObject& first = Canvas->AddChild("first");
        SceneObject& second = Canvas->AddChild("second");
        border->SetContent(first);
        border->SetContent(second);
        EXPECT_EQ(first.Parent(), nullptr);
        EXPECT_EQ(second.Parent(), border->ContentParent);
        Player.Wait();
        Player.Press("Border/Close");
        EXPECT_EQ(dismissals, 1);
        EXPECT_EQ(static_cast<bool>(border), behaviour == SetInactive);
        if (border) {
            EXPECT_FALSE(border->IsActive());
            border->Object().Destroy();
        }
    }
}
