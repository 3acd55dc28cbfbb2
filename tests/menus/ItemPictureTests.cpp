#include "encounters/WorldZoneEncounterGenerator.h"
#include "engine/ui/Button.h"
#include "look/ReadableWords.h"
#include "menus/MenuGame.h"
#include "menus/ScreenSizes.h"
#include "menus/crafting/CrownChest.h"
#include "menus/crafting/UICraftingPanel.h"
#include "menus/items/UIPlayerInventory.h"
#include "menus/shops/UIShop.h"
#include "menus/team/UIChooseLoadoutPanel.h"
#include "menus/team/UILoadoutModal.h"
#include "schema/design_generated.h"

namespace
{
// Every screen with an empty profile, a middling one and one that is full: to be looked at, and fit for a thumb.
class ItemPictures : public MenuGame, public testing::WithParamInterface<ScreenCase>
{
protected:
    ItemPictures() : MenuGame(std::get<0>(GetParam()).Width, std::get<0>(GetParam()).Height)
    {
        Game.Screen.SetSafeArea(std::get<0>(GetParam()).SafeArea);
    }
    void Picture(const std::string& name)
    {
        Player.Wait(0.4);
        for (const Button* button : Canvas->GetAllBelow<Button>()) {
            const Vector2 size = button->Rect().Size();
            EXPECT_GE(std::min(size.X, size.Y), LeastForThumb) << name << ": " << button->Object().Path();
        }
        SavePicture("items_" + name + "_" + std::to_string(std::get<1>(GetParam())) + "_" +
                    std::get<0>(GetParam()).Name);
        SCOPED_TRACE(name);
        if (!SavesSheets())
            ReadableWords(Game).Check(Top());
    }

private:
    const SceneObject& Top()
    {
        const SceneObject* overlay = Player.TryFind("Overlay");
        return overlay && overlay->IsActive() ? *overlay
               : Screens().AtRoot()           ? *Canvas
                                              : Screens().GetActivePanel()->Object();
    }
};
} // namespace

TEST_P(ItemPictures, ShowEveryScreen)
{
    OwnMany(std::get<1>(GetParam()));
    if (std::get<1>(GetParam()) > 40) { // a leader who takes as much room as any
        Own(Gorvald, Data::ItemRarityType::Legendary, 5, "gorvald_sir_crumble");
        Save().Inventory->Gorvalds->back().ChildrenIds = {"cmda_thunder_nap", "cmda_shell_shield", "cmda_ghost_story",
                                                          "cmda_bad_mushrooms"};
    }
    SaveFirstLoadout();
    Save().BasicCurrency = 450;
    Save().PremiumCurrency = 35;
    Save().CrownChestProgressMultiplayer = {{.Count = 3, .Max = 5, .MagicFind = 35}};
    OpenMenu();
    SceneObject& place = Canvas->AddChild("Place");
    place.Rect()->Fill(152, 16, 16, 116);

    UIPlayerInventory& inventory = AddPlayerHomeInventory(place);
    Picture("inventory");
    Player.Press("Gorvald/Tab");
    Picture("gorvalds");
    RaiseItemList(place, Gorvald);
    Picture("list");
    Player.Press(Key::Escape);
    Player.Wait(0.3);
    inventory.Object().Destroy();

    UICraftingPanel& crafting = AddCraftingPanel(place);
    Picture("crafting");
    Player.Press("Crafting/Used/Primary");
    Picture("picker");
    Player.Press(Key::Escape);
    Player.Wait(0.3);
    crafting.Object().Destroy();
    AddCrownChest(place);
    Picture("chest");

    AddLoadoutModal(*Canvas).Show();
    Picture("loadout");
    Player.Press(Key::Escape);
    const auto zone = Library().WorldZones.TryGet("zone_grumblers_den");
    AddChooseLoadoutPanel(*Canvas).Show(
        {.Name = Data::Text(zone->ZoneName()),
         .IsBoss = true,
         .Description = Data::Text(zone->Descrip()),
         .Stakes = "A win brings coins and a prize.\nA defeat costs you nothing.",
         .Place = "Pictures/caverns/cavern_earth",
         .Door = "Pictures/places/zone_grumblers_den",
         .Setup = WorldZoneEncounterGenerator(*Profile, Library()).GenerateEncounter(*zone)});
    Picture("choice");
    Player.Press(Key::Escape);
    AddShop(*Canvas).Show();
    Picture("shop");
    Player.Press("Offer/Buy");
    Picture("confirm");
}

INSTANTIATE_TEST_SUITE_P(, ItemPictures, AllScreenCases(), NameOf);
