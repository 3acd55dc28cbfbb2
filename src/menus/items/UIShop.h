#pragma once
#include "engine/scene/Component.h"
#include "menus/items/ShopOffer.h"
#include "profile/LocalProfile.h"

class NavPanel;

// The shop that is always open: random items of each kind, at the player's level.
class UIShop final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Screen = nullptr; // set by the template, like what follows
    SceneObject* Offers = nullptr;

    void Show();

    void Inject(Container& services) override;

    static std::vector<std::shared_ptr<ShopOffer>> MakeOffers(int playerLevel);
};

UIShop& AddShop(SceneObject& canvas); // closed

// The player's coins and gems at the upper right, counting to what they are.
void AddCurrencies(SceneObject& screen, float fromTheRight = 0);
// The same above the darkened screen, where they stand on it: to compare them with a price.
void LightCurrencies(const SceneObject& window);
