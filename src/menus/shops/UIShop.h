#pragma once
#include "engine/scene/Component.h"
#include "menus/shops/SecondTicker.h"
#include "menus/shops/ShopOffer.h"
#include "party/account/GameTimeProvider.h"
#include "profile/LocalProfile.h"

class CavernShopOffersProvider;
class LocalProfile;
class NavPanel;
class ProfileInterface;
class Text;

// The shop that is always open: random items of each kind, at the player's level, and a caravan whose goods change.
class UIShop final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Screen = nullptr; // set by the template, like what follows
    SceneObject* Offers = nullptr;
    SceneObject* ContainerCaravan = nullptr;
    SceneObject* SoldOut = nullptr;
    Text* TextCaravanExpiryTime = nullptr;

    void Show();

    void Inject(Container& services) override;
    void Update() override;

    static std::vector<std::shared_ptr<ShopOffer>> MakeOffers(int playerLevel);

private:
    void PopulateCaravan();
    void ShowCaravanExpiryTime();

    Container* _services = nullptr;
    const LocalProfile* _player = nullptr;
    CavernShopOffersProvider* _offerProvider = nullptr;
    ProfileInterface* _profile = nullptr;
    const GameTimeProvider* _gameTime = nullptr;
    const class Clock* _clock = nullptr;
    std::optional<GameTimeProvider::Time> _caravanExpiryUTC;
    SecondTicker _refreshCountdownTimer;
};

UIShop& AddShop(SceneObject& canvas); // closed
