#include "menus/world/UIWorldCavern.h"
#include "menus/home/Currencies.h"

#include "cards/deals/DealWindow.h"
#include "data/QvDataLibrary.h"
#include "encounters/ISceneManager.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/motion/UIAnimators.h"
#include "menus/shops/UIShopOffer.h"
#include "schema/design_generated.h"

namespace
{
constexpr Color GreyedOut{0.3f, 0.3f, 0.3f};
constexpr float PictureSize = 142;
constexpr Vector2 ButtonSize{182, Look::Thumb};

// That of its first zone.
PicturePtr PictureOf(const Data::WorldCavernData& cavern, Container& services)
{
    const auto* zones = cavern.ZoneIds();
    return zones && zones->size() > 0
               ? services.Get<Assets>().Get<Picture>("Pictures/places/" + Data::Text(zones->Get(0)))
               : nullptr;
}

// The boss who lets the player in.
std::string WhatUnlocks(const std::string& cavernId, const Data::QvDataLibrary& library)
{
    for (const auto& zone : library.WorldZones.AllDataValues())
        if (Data::Text(zone->CavernToUnlock()) == cavernId)
            return "Win at\n" + Data::Text(zone->ZoneName());
    return "Locked";
}
} // namespace

void UIWorldCavern::Inject(Container& services)
{
    _services = &services;
    EnterButton->RunOnPress([this] { return SetCurrentCavern(); });
    BuyButton->OnPress.Subscribe([this] { AskToBuy(); });
    services.Get<ILocalProfile>().CurrentCavernId().Subscribe([this](const std::string&) { ShowState(); }).AddTo(*this);
}

void UIWorldCavern::ShowState()
{
    const auto& profile = _services->Get<ILocalProfile>();
    const std::string id = Data::Text(Cavern->CavernId());
    const bool isUnlocked = profile.HasUnlockedWorldCavern(id);
    BackgroundImage->Tint = isUnlocked ? Colors::White : GreyedOut;
    EnterButton->Object().SetActive(isUnlocked);
    BuyButton->Object().SetActive(!isUnlocked && Cavern->Purchasable());
    const bool isHere = profile.CurrentCavernId().Value() == id;
    UnvisitedEffects->SetActive(isUnlocked && !isHere && profile.IsUnvisitedCavernId(id));
    State->Set(!isUnlocked ? WhatUnlocks(id, _services->Get<Data::QvDataLibrary>()) : isHere ? "You are here" : "");
}

void UIWorldCavern::AskToBuy()
{
    auto& profile = _services->Get<ProfileInterface>();
    const std::string price = std::to_string(Cavern->Price());
    DealWindow& window = ShowDealWindow(
        Object(), {"A new cavern", "Buy", Plate::Green, {"Buy  " + price, "Pictures/hud/gem"}},
        [this](SceneObject& content) {
            AddPicture(content, "Picture", PictureOf(*Cavern, *_services), {})
                .Rect()
                .Place(Anchor::Left, {20, 40}, {190, 190});
            SceneObject& about = AddColumn(content, "About");
            about.Rect()->Place(Anchor::UpperLeft, {240, -20}, {420, 200});
            AddParagraph(about, "Name", Data::Text(Cavern->CavernName()), 420, 32);
            AddParagraph(about, "Description", "New zones to fight in, and slugs that live nowhere else.", 420,
                         Look::TextSize, Look::QuietInk);
        },
        [&profile, cavern = Cavern] { return profile.UnlockCavern(Data::Text(cavern->CavernId()), cavern->Price()); });
    LightCurrencies(window.Object());
    window.OnDone.Subscribe([self = Handle<UIWorldCavern>(*this)](const auto&) {
        if (!self)
            return;
        self->ShowState();
        self->OnUnlocked.Publish();
    });
}

// Which leads home, since the cavern is there.
Task<> UIWorldCavern::SetCurrentCavern()
{
    co_await Wait(_services->Get<ProfileInterface>().SetCurrentCavernId(Data::Text(Cavern->CavernId())), Token());
    _services->Get<ReactiveProperty<MainMenuTab>>().Set(MainMenuTab::Cavern);
}

UIWorldCavern& AddUIWorldCavern(SceneObject& row, Data::Record<Data::WorldCavernData> cavern)
{
    SceneObject& card = AddPanel(row, Data::Text(cavern->CavernId()), UIWorldCavern::Size);
    SceneObject& inside = card.AddChild("Inside");
    inside.Rect()->Fill(8);
    inside.Add<ClipArea>();
    UIRect& rays = AddRays(inside, 190).SetAnchor(Anchor::Left).SetAnchoredPosition({86, 2});
    Image& picture = AddPicture(card, "Picture", PictureOf(*cavern, row.Services()), {});
    picture.Rect().Place(Anchor::Left, {10, 2}, {PictureSize, PictureSize});
    AddWords(card, "Name", Data::Text(cavern->CavernName()), 24)
        .Rect()
        .Place(Anchor::UpperRight, {-14, -10}, {ButtonSize.X, 30});
    Text& state = AddWords(card, "State", "", Look::SmallSize, Look::QuietInk);
    state.Shrinks = false;
    state.Rect().Place(Anchor::UpperRight, {-14, -38}, {ButtonSize.X, 46});
    Button& enter = AddButton(card, "Enter", Plate::Blue, "Enter");
    Button& buy = AddButton(card, "Buy", Plate::Yellow, {std::to_string(cavern->Price()), "Pictures/hud/gem"});
    for (Button* button : {&enter, &buy})
        button->Rect().Place(Anchor::LowerRight, {-14, 14}, ButtonSize);
    buy.Object().AddWith<UIPurchaseButton>([&](UIPurchaseButton& price) {
        price.Price = {CurrencyType::Premium, cavern->Price()};
        price.Button = &buy;
        price.Cost = buy.Content->GetBelow<Text>(true);
    });
    return card.AddWith<UIWorldCavern>([&](UIWorldCavern& made) {
        made.Cavern = std::move(cavern);
        made.EnterButton = &enter;
        made.BuyButton = &buy;
        made.State = &state;
        made.BackgroundImage = &picture;
        made.UnvisitedEffects = &rays.Object();
    });
}
