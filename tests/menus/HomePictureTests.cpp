#include "engine/ui/Button.h"
#include "engine/ui/ScrollArea.h"
#include "menus/HomeGame.h"
#include "menus/ScreenSizes.h"

namespace
{
// Every screen of the way from home into a battle, with an empty profile, a middling one and a full one: to be looked
// at. Buttons are fit for a thumb, and none lies on another or off the screen.
class HomePictures : public HomeGame, public testing::WithParamInterface<ScreenCase>
{
protected:
    HomePictures() : HomeGame(std::get<0>(GetParam()).Width, std::get<0>(GetParam()).Height, std::get<1>(GetParam())) {}
    void Picture(const std::string& name)
    {
        Player.Wait(0.4);
        SavePicture("home_" + name + "_" + std::to_string(std::get<1>(GetParam())) + "_" +
                    std::get<0>(GetParam()).Name);
        SCOPED_TRACE(name);
        CheckButtons();
    }

private:
    static Rectangle PlaceOf(const Button& button)
    {
        const Rectangle area = button.Rect().Area();
        return Rectangle::Between(button.Object().ToWorld().Point(Vector3(area.Lower())).Flat(),
                                  button.Object().ToWorld().Point(Vector3(area.Upper())).Flat());
    }
    void CheckButtons()
    {
        const Rectangle screen = Rectangle::Between({}, Game.Screen.Size()).Inset(-1);
        std::vector<std::pair<const Button*, Rectangle>> seen;
        SceneObject* top = nullptr;
        for (const char* name : {"Overlay", "Postcard", "Island", "ChooseLoadout", "Loadout", "Shop"})
            if (!top && IsSeen(name) && !Player.Find(name).GetAllBelow<Button>().empty())
                top = &Player.Find(name);
        for (const Button* button : (top ? top : Canvas)->GetAllBelow<Button>()) {
            const Vector2 size = button->Rect().Size();
            EXPECT_GE(std::min(size.X, size.Y), LeastForThumb) << button->Object().Path();
            if (!button->Object().IsActive() || button->Object().GetAbove<ScrollArea>() || size.X > 1000)
                continue;
            const Rectangle place = PlaceOf(*button);
            EXPECT_TRUE(screen.Contains(place.Lower()) && screen.Contains(place.Upper())) << button->Object().Path();
            for (const auto& [other, area] : seen)
                EXPECT_FALSE(place.Inset(1).Overlaps(area))
                    << button->Object().Path() << " lies on " << other->Object().Path();
            seen.emplace_back(button, place);
        }
    }
};
} // namespace

TEST_P(HomePictures, ShowEveryScreen)
{
    Save().BasicCurrency = std::get<1>(GetParam()) * 31;
    Save().PremiumCurrency = std::get<1>(GetParam());
    if (std::get<1>(GetParam()) > 0)
        Save().CompletedNodeIds = {"level_chapter1_stage1", "level_chapter1_stage2", "level_chapter1_stage3",
                                   "level_chapter1_stage4"};
    OpenHome();
    Picture("1_cavern");
    Press("Card/Visit");
    Picture("2_postcard");
    Press("Play Solo");
    Picture("3_island");
    Press(Key::Escape);
    for (const char* room : {"World", "Party", "Items", "Craft"}) {
        Press(std::string("Tabs/") + room);
        Picture(std::string("4_") + room);
    }
    Press("Tabs/World");
    Press("zone_mossy_hall/Foot/Fight");
    Picture("5_choice");
    Press(Key::Escape);
    Press("TopRow/Options");
    Picture("6_options");
    Press(Key::Escape);
    Press("TopBar");
    Picture("7_name");
}

INSTANTIATE_TEST_SUITE_P(, HomePictures, AllScreenCases(), NameOf);
