#include "look/windows/UIWindow.h"
#include "menus/MenuGame.h"
#include "menus/navigation/NavBar.h"

namespace
{
class Navigation : public MenuGame
{
protected:
    Navigation()
    {
        OpenMenu();
        for (NavPanel** screen : {&A, &B, &C})
            *screen = &AddNavPanel(*Canvas, screen == &A ? "A" : screen == &B ? "B" : "C", "Title");
        for (NavPanel* screen : {A, B, C})
            screen->OnDeactivated.Subscribe([this, screen] { Left += screen->Object().Name; });
        AddNavBar(*Canvas);
    }
    std::string Shown()
    {
        std::string names;
        for (const NavPanel* screen : {A, B, C})
            if (screen->IsShown())
                names += screen->Object().Name;
        return names;
    }
    bool HasWayBack() { return Player.Find("NavBar/Back").IsActive(); }

    NavPanel* A = nullptr;
    NavPanel* B = nullptr;
    NavPanel* C = nullptr;
    std::string Left; // for good
};
} // namespace

TEST_F(Navigation, KeepsTheScreensThroughWhichThePlayerHasGone)
{
    EXPECT_FALSE(HasWayBack());
    A->Show();
    B->Show();
    EXPECT_EQ(Shown(), "B");
    C->Show();
    EXPECT_EQ(Left, "") << "they are only hidden";
    UIWindow& window = AddUIWindow(*Canvas, "Window", "", {300, 200});
    window.Show();
    C->Leave();
    EXPECT_EQ(Shown() + Left, "BC");
    EXPECT_FALSE(window.Object().IsActive()) << "it goes with its screen";

    A->Show();
    EXPECT_EQ(Shown() + Left, "ACB") << "A was below B";
    Player.Press("NavBar/Back");
    EXPECT_EQ(Shown(), "");
    EXPECT_TRUE(Screens().AtRoot());
    EXPECT_FALSE(HasWayBack());
    Screens().PullActivePanel();
    EXPECT_TRUE(Player.Find("Main").IsActive());
}

TEST_F(Navigation, AScreenCanKeepThePlayer)
{
    A->Show();
    EXPECT_TRUE(HasWayBack());
    A->BlockBack();
    EXPECT_FALSE(HasWayBack());
    EXPECT_FALSE(Screens().CanGoBack());
    UIWindow& window = AddUIWindow(*Canvas, "Window", "", {300, 200});
    window.Show();
    EXPECT_TRUE(HasWayBack()) << "out of the window";
    Player.Press("NavBar/Back");
    EXPECT_FALSE(window.Object().IsActive());
    EXPECT_TRUE(A->IsShown());
    EXPECT_FALSE(HasWayBack());
    A->AllowBack();
    EXPECT_TRUE(HasWayBack());
}
