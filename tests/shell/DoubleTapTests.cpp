#include "engine/ui/Button.h"
#include "hub/HubGame.h"
#include "hud/HudGame.h"
#include "items/generation/ItemDefGenerator.h"
#include "ways/CampaignBattle.h"

#include <regex>

namespace
{
// Taps everything twice, as players of phones do, and tells what the second tap has hit. Buttons that are made for
// quick presses are left out.
class HastyPlayer
{
public:
    explicit HastyPlayer(TestGame& game) : _game(game) {}

    // One of each kind that can be pressed now: a list has many that are alike.
    std::vector<std::string> KindsOfButtons() const
    {
        std::set<std::string> kinds;
        std::vector<std::string> paths;
        for (const Button* button : Buttons()) {
            const std::string path = button->Object().Path();
            if (CanBePressed(*button) && kinds.insert(std::regex_replace(path, std::regex("[0-9]+"), "#")).second)
                paths.push_back(path);
        }
        return paths;
    }

    std::string TapTwice(const std::string& path)
    {
        const auto buttons = Buttons();
        const auto found =
            std::ranges::find(buttons, path, [](const Button* button) { return button->Object().Path(); });
        if (found == buttons.end())
            return "it is gone";
        const Vector2 place = MiddleOf(**found);
        _game.Player.PressAtOnce(place);
        _game.Player.Wait(0.2);
        std::string hit;
        std::vector<Disposable> listeners;
        for (Button* button : Buttons())
            listeners.push_back(
                button->OnPress.Subscribe([&hit, name = button->Object().Path()] { hit += name + " "; }));
        _game.Player.PressAtOnce(place);
        for (Disposable& listener : listeners)
            listener.Dispose();
        return hit;
    }

private:
    std::vector<Button*> Buttons() const
    {
        std::vector<Button*> buttons;
        for (const auto& scene : _game.Engine.Scenes.All())
            for (const auto& root : scene->Roots())
                std::ranges::copy_if(root->GetAllBelow<Button>(), std::back_inserter(buttons),
                                     [](const Button* button) { return !button->IsQuick; });
        return buttons;
    }
    static Vector2 MiddleOf(const Button& button)
    {
        return button.Object().ToWorld().Point(Vector3(button.Object().Rect()->Area().Center())).Flat();
    }
    bool CanBePressed(const Button& button) const
    {
        const auto hit = _game.Engine.Canvases.Find(MiddleOf(button));
        return button.IsInteractable() && hit && hit->Object->IsWithin(button.Object());
    }

    TestGame& _game;
};

// With a full team, a tower's menus have many cards.
struct InBattle : HudGame {
    InBattle()
    {
        Container& menu = Engine.Scenes.Find("SceneGame")->Services();
        const auto& library = menu.Get<Data::QvDataLibrary>();
        auto& profile = menu.Get<ProfileInterface>();
        auto& owned = menu.Get<ILocalProfile>().Inventory;
        for (const char* slug : {"slug_sparkplug", "slug_needler"})
            profile.DebugGiveItem(ItemDefGenerator(library).GenerateSpecificItem(
                Data::ItemCategoryType::Unit, Data::ItemRarityType::Normal, 1, slug));
        PlayerItemLoadout team;
        team.Gorvald = owned.AllGorvalds()[0];
        for (const auto& slug : owned.AllSlugs())
            team.Slugs.TryAdd(slug);
        profile.SaveLoadout(0, team).Forget();
        PlayCampaignLevel("level_chapter1_stage1", menu).Forget();
        Player.Wait(0.1);
        WaitForBattle();
        Play(3);
    }
};
} // namespace

TEST(DoubleTap, IsOneStepInEveryMenu)
{
    HubGame game;
    HastyPlayer player(game);
    game.Operations().DebugGiveCurrency(50000);
    for (const char* stage : {"level_chapter1_stage1", "level_chapter1_stage2", "level_chapter1_stage3"})
        game.Tell(stage);
    struct Place {
        const char* Name;
        std::vector<std::string> Way; // what is pressed to come there from home
    };
    const std::vector<Place> places = {
        {"home", {}},
        {"an island's postcard", {"Labels/islet_interlands"}},
        {"its stages", {"Labels/islet_interlands", "Play Solo"}},
        {"the loadout", {"Buttons/Loadout"}},
        {"the world", {"Tabs/World"}},
        {"the team before a fight", {"Tabs/World", "Doors/Content/zone_mossy_hall"}},
        {"the items", {"Tabs/Items"}},
        {"the list of items", {"Tabs/Items", "Chosen/List"}},
        {"the crafting", {"Tabs/Craft"}},
        {"the shop", {"Buttons/Shop"}},
        {"a purchase", {"Buttons/Shop", "Surprises/Offer/Buy"}},
        {"the options", {"TopRow/Options"}},
    };
    for (const auto& [name, way] : places) {
        const auto goThere = [&game, &way] {
            game.ComeHome();
            for (const std::string& step : way) {
                game.Player.Press(step);
                game.Player.Wait(0.5);
            }
        };
        goThere();
        for (const std::string& button : player.KindsOfButtons()) {
            goThere();
            EXPECT_EQ(player.TapTwice(button), "") << "after " << button << ", in " << name;
            game.Player.Wait(0.5);
        }
    }
}

TEST_F(InBattle, ADoubleTapIsOneOrder)
{
    BuildSlugTower();
    GiveEnergy(1000);
    for (const char* option : {"Options/Upgrade", "Options/Change"}) {
        Tap(Slot());
        EXPECT_EQ(HastyPlayer(*this).TapTwice(Player.Find(option).Path()), "") << "after " << option;
        Play();
        Player.Press({5, 200}); // beside the menu
        Play();
    }
    ASSERT_TRUE(SlugTower());
    EXPECT_EQ(SlugTower()->Upgrades.NumLevelsUpgraded, 1);
}
