#pragma once
#include "engine/draw/Picture.h"
#include "engine/scene/Component.h"
#include "menus/parts/IHubFocusable.h"
#include "menus/shops/CavernShopOffersProvider.h"
#include "menus/shops/SecondTicker.h"

class Image;
class NavPanel;
class Text;

// What a stall of the hub sells, with the keeper's words. When the time is up while the player looks, the offers stay
// as they are: nothing changes under a finger that is about to buy.
class UICavernHubStandardShop final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Screen = nullptr; // set by the template, like what follows
    Image* Keeper = nullptr;
    Text* TextQuote = nullptr;
    Text* TextExpiryCountdown = nullptr;
    SceneObject* Lasts = nullptr; // says what is counted down
    SceneObject* Offers = nullptr;

    // The stall has the focus meanwhile.
    void Show(const CavernShopOffersProvider::Shop& shop, IHubFocusable& stall, PicturePtr keeper);

    void Inject(Container& services) override;
    void Update() override;

private:
    void Receive(CavernShopOffersProvider::Period period);
    void UpdateCountdown();
    void Close();

    CavernShopOffersProvider* _offerProvider = nullptr;
    const GameTimeProvider* _gameTime = nullptr;
    const class Clock* _clock = nullptr;
    CavernShopOffersProvider::Shop _shopConfig;
    CavernShopOffersProvider::Period _curPeriod; // none while the screen is closed
    Handle<IHubFocusable> _stall;
    bool _staleContents = false;
    SecondTicker _refresh;
};

UICavernHubStandardShop& AddStandardShopScreen(SceneObject& canvas); // closed
