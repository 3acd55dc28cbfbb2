#include "menus/items/UIShop.h"

#include "engine/container/Container.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "items/generation/ItemDefGenerator.h"
#include "look/Build.h"
#include "look/motion/CountingNumber.h"
#include "menus/items/UIShopOffer.h"
#include "menus/navigation/NavPanel.h"
#include "menus/navigation/NavPanelManager.h"

using Data::ItemCategoryType;
using Data::ItemRarityType;

std::vector<std::shared_ptr<ShopOffer>> UIShop::MakeOffers(int playerLevel)
{
    struct Kind {
        const char* Name;
        ItemCategoryType Category;
        int Prices[3]; // of a normal, an uncommon and an elite one
    };
    const int level = std::min(playerLevel, ItemDefGenerator::MaxItemLevel);
    std::vector<std::shared_ptr<ShopOffer>> offers;
    for (const Kind& kind : {Kind{"Slug", ItemCategoryType::Unit, {200, 400, 700}},
                             Kind{"Gorvald", ItemCategoryType::Gorvald, {300, 500, 800}},
                             Kind{"Gorvald Ability", ItemCategoryType::GorvaldAbility, {200, 400, 700}},
                             Kind{"Defense Tower", ItemCategoryType::Building, {200, 400, 700}}}) {
        int price = 0;
        for (const auto rarity : {ItemRarityType::Normal, ItemRarityType::Uncommon, ItemRarityType::Elite}) {
            auto offer = std::make_shared<ShopOffer>();
            offer->ShopId = "shop";
            offer->Title = std::string("Random ") + Data::EnumNameItemRarityType(rarity) + " " + kind.Name;
            offer->For = RolledItemRecipe{.ItemCategory = kind.Category,
                                          .MinItemRarity = rarity,
                                          .MaxItemRarity = rarity,
                                          .ItemGenContext = {.MinItemLevel = level, .MaxItemLevel = level}};
            offer->Descrip = "A surprise: you see what it is when you have it.";
            offer->Price = {CurrencyType::Basic, kind.Prices[price++]};
            offer->IsForSale = kind.Category != ItemCategoryType::GorvaldAbility; // they come with their Gorvald
            offers.push_back(std::move(offer));
        }
    }
    return offers;
}

void UIShop::Inject(Container& services)
{
    Screen->OnActivated.Subscribe([this, &profile = services.Get<ILocalProfile>()] {
        PopulateShopOffers(*Offers, MakeOffers(profile.PlayerLevel()));
    });
}

void UIShop::Show()
{
    Screen->Show();
}

UIShop& AddShop(SceneObject& canvas)
{
    NavPanel& modal = AddNavPanel(canvas, "Shop", "Shop");
    SceneObject& screen = *modal.Content;
    AddCurrencies(screen);
    SceneObject& bubble = screen.AddChild("Greeting");
    bubble.Rect()->Place(Anchor::UpperLeft, {Look::Margin, -NavPanel::Top - 24}, {250, 150});
    AddSheet(bubble, "Sheet", "Pictures/panels/bubble");
    Text& words = AddWords(bubble, "Words", "Hi there! Take a look around.");
    words.Shrinks = false;
    words.Rect().Fill(20, 20, 32, 12);
    AddPicture(screen, "Keeper", "Pictures/places/shopkeeper", {})
        .Rect()
        .Place(Anchor::LowerLeft, {Look::Margin, 40}, {240, 240});

    ScrollArea& area = AddScrollArea(screen, "Offers", true);
    area.Rect().SetAnchors(Anchor::Left, Anchor::Right).SetPivot(Anchor::Right);
    area.Rect().SetAnchoredPosition({0, -NavPanel::Top / 2}).SetSizeDelta({-284, UIShopOffer::Size.Y + 8});
    area.Content->Get<RowLayout>()->Padding = {.Right = Look::Margin};
    return screen.AddWith<UIShop>([&](UIShop& shop) {
        shop.Screen = &modal;
        shop.Offers = area.Content;
    });
}

void AddCurrencies(SceneObject& screen, float fromTheRight)
{
    auto& inventory = screen.Services().Get<ILocalProfile>().Inventory;
    float right = Look::Margin + fromTheRight;
    for (const auto currency : {CurrencyType::Premium, CurrencyType::Basic}) {
        const bool isPremium = currency == CurrencyType::Premium;
        CountingNumber& number =
            AddAmount(screen, isPremium ? "Gems" : "Coins", isPremium ? "Pictures/hud/gem" : "Pictures/hud/coin",
                      inventory.GetCurrencyAmount(currency));
        number.Object().Parent()->Rect()->Place(Anchor::UpperRight, {-right, -Look::Margin - 6}, {164, 76});
        (isPremium ? inventory.CurrencyPremium() : inventory.CurrencyBasic())
            .Subscribe([&number](int amount) { number.CountTo(amount); })
            .AddTo(number);
        right += 164 + Look::Gap;
    }
}

void LightCurrencies(const SceneObject& window)
{
    const bool isHome = window.Services().Get<NavPanelManager>().AtRoot(); // where a button stands beside them
    AddCurrencies(*window.Parent(), isHome ? Look::Thumb + Look::Gap : 0);
}
