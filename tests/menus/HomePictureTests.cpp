#include "engine/ui/Button.h"
#include "engine/ui/ScrollArea.h"
#include "menus/HomeGame.h"
#include "menus/ScreenSizes.h"
#include "menus/islands/UIAvailableUnitNotification.h"
#include "menus/navigation/NavPanel.h"
#include "menus/world/WorldMap.h"

namespace
{
// Every screen of the way from home into a battle, with an empty profile, a middling one and a full one: to be looked
// at. Buttons are fit for a thumb, and none lies on another or off the screen.
class HomePictures : public HomeGame, public testing::WithParamInterface<ScreenCase>
{
protected:
    HomePictures() : HomeGame(std::get<0>(GetParam()).Width, std::get<0>(GetParam()).Height, std::get<1>(GetParam()))
    {
        Game.Screen.SetSafeArea(std::get<0>(GetParam()).SafeArea);
    }
    void Picture(const std::string& name)
    {
        Player.Wait(0.4);
        SavePicture("home_" + name + "_" + std::to_string(std::get<1>(GetParam())) + "_" +
                    std::get<0>(GetParam()).Name);
        SCOPED_TRACE(name);
        CheckButtons();
        CheckWords();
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
        const Rectangle screen = Game.Screen.SafeArea().Inset(-1);
        std::vector<std::pair<const Button*, Rectangle>> seen;
        for (const SceneObject* layer : TopLayers()) {
            for (const Button* button : layer->GetAllBelow<Button>()) {
                const std::string path = button->Object().Path();
                const Vector2 size = button->Rect().Size();
                EXPECT_GE(std::min(size.X, size.Y), LeastForThumb) << path;
                const Rectangle place = PlaceOf(*button);
                const bool isBackground = place.Width > screen.Width * 0.9f;
                if (isBackground || button->Object().GetAbove<ScrollArea>())
                    continue;
                EXPECT_TRUE(screen.Contains(place.Lower()) && screen.Contains(place.Upper())) << path;
                for (const auto& [other, area] : seen)
                    EXPECT_FALSE(place.Inset(1).Overlaps(area)) << path << " lies on " << other->Object().Path();
                seen.emplace_back(button, place);
            }
        }
        EXPECT_FALSE(seen.empty()) << "there is no way back";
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
    Press("Buttons/Loadout");
    Picture("1_loadout");
    Press(Key::Escape);
    Press("island_toastyrock");
    Picture("2_locked");
    Press(Key::Escape);
    Press("island_chillybean");
    Picture("2_postcard");
    Press("Play Solo");
    Picture("3_island");
    Press(Key::Escape);
    for (const char* room : {"World", "Party", "Items", "Craft"}) {
        Press(std::string("Tabs/") + room);
        Picture(std::string("4_") + room);
    }
    Press("Tabs/World");
    Press("Doors/Content/zone_mossy_hall");
    Picture("5_choice");
    Press(Key::Escape);
    AskAboutAvailableUnit(*Canvas).Forget();
    Picture("5_available");
    Press(Key::Escape);
    ShowCavernUnlocked(*Canvas, "cavern_frost");
    Picture("5_unlocked");
    Press(Key::Escape);
    Press("TopRow/Options");
    Picture("6_options");
    Press(Key::Escape);
    Press("TopBar");
    Picture("7_name");
}

INSTANTIATE_TEST_SUITE_P(, HomePictures, AllScreenCases(), NameOf);
