#include "hub/shops/UICavernHubStandardShop.h"

#include "base/Clock.h"
#include "base/TimeText.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "menus/items/ClearPlace.h"
#include "menus/navigation/NavPanel.h"
#include "menus/parts/Currencies.h"
#include "menus/shops/ShopCounter.h"
#include "menus/shops/UIShopOffer.h"
#include "schema/places_generated.h"

void UICavernHubStandardShop::Inject(Container& services)
{
    _offerProvider = &services.Get<CavernShopOffersProvider>();
    _gameTime = &services.Get<GameTimeProvider>();
    _clock = &services.Get<Clock>();
    Screen->OnDeactivated.Subscribe([this] { Close(); }).AddTo(*this);
}

void UICavernHubStandardShop::Show(const CavernShopOffersProvider::Shop& shop, IHubFocusable& stall, PicturePtr keeper)
{
    Keeper->Picture = std::move(keeper);
    _shopConfig = shop;
    _stall = stall;
    Screen->Title = Data::Text(shop->ShopName());
    Receive(_offerProvider->GetCurrentShopPeriod(shop));
    Screen->Show();
}

void UICavernHubStandardShop::Close()
{
    ClearPlace(*Offers);
    _curPeriod = nullptr;
    _staleContents = false;
    if (const auto stall = std::exchange(_stall, nullptr))
        stall->EndFocus();
}

void UICavernHubStandardShop::Receive(CavernShopOffersProvider::Period period)
{
    const bool wasStocked = _curPeriod && _curPeriod->IsAvailablePeriod();
    _curPeriod = std::move(period);
    const bool isStocked = _curPeriod->IsAvailablePeriod();
    if (wasStocked) {
        _staleContents = true;
        Lasts->SetActive(false);
        TextExpiryCountdown->Set("Expired");
        TextQuote->Set(isStocked ? "New stuff just arrived! Re-visit to see my new offers!" : "Closing up! Last call!");
        return;
    }
    if (isStocked)
        PopulateShopOffers(*Offers, _curPeriod->Offers);
    TextQuote->Set(isStocked ? Data::Text(_shopConfig->ShopQuote()) : "Sorry, we're closed! Check back later.");
    Lasts->SetActive(isStocked);
    UpdateCountdown();
}

void UICavernHubStandardShop::UpdateCountdown()
{
    const auto left = _curPeriod->CurrentSchedule.NextExpiryUTC() - *_gameTime->CurrentServerTimeUTC();
    TextExpiryCountdown->Set(FormatTimeRemainingCompact(std::chrono::duration_cast<std::chrono::seconds>(left)));
}

void UICavernHubStandardShop::Update()
{
    if (!_curPeriod || _staleContents || !_refresh.Tick(_clock->FrameTime()))
        return;
    if (_curPeriod->IsExpired(*_gameTime->CurrentServerTimeUTC()))
        Receive(_offerProvider->GetCurrentShopPeriod(_shopConfig));
    else
        UpdateCountdown();
}

UICavernHubStandardShop& AddStandardShopScreen(SceneObject& canvas)
{
    NavPanel& panel = AddNavPanel(canvas, "Stall", "Shop");
    panel.Object().Find("Sea")->SetActive(false); // one stands before the stall itself
    Image& veil = AddVeil(panel.Object());
    veil.Tint = Look::Veil.WithAlpha(0.4f);
    veil.Object().SetIndex(0);
    SceneObject& screen = *panel.Content;
    AddCurrencies(screen);

    SceneObject& clock = AddPanel(screen, "Countdown", {}, Sheet::Dark);
    clock.Rect()->Place(Anchor::UpperRight, {-380, -Look::Margin - 6}, {190, 76}); // beside the coins
    Text& countdown = AddWords(clock, "Words", "", Look::TextSize, Look::Paper);
    countdown.Rect().Fill(14, 14, 10, 24);
    SceneObject& lasts = AddWords(clock, "Lasts", "closes in", Look::SmallSize, Look::QuietPaper).Object();
    lasts.Rect()->Fill(14, 14, 42, 6);

    const ShopCounter counter = ShopCounter::AddTo(screen);
    return screen.AddWith<UICavernHubStandardShop>([&](UICavernHubStandardShop& shop) {
        shop.Screen = &panel;
        shop.Keeper = &counter.Keeper;
        shop.TextQuote = &counter.Quote;
        shop.TextExpiryCountdown = &countdown;
        shop.Lasts = &lasts;
        shop.Offers = counter.Offers.Content;
    });
}
