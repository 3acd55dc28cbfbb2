#pragma once
#include "engine/ui/UIRect.h"
#include "menus/shops/ShopOffer.h"
#include "profile/LocalProfile.h"
#include "reactive/Event.h"

class Button;
class DismissableOverlayManager;
class ProfileInterface;
class Text;

// A price that can be pressed while the player has as much: else it is red.
class UIPurchaseButton final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    PurchasePrice Price; // set by the template, like what follows
    ::Button* Button = nullptr;
    Text* Cost = nullptr;

    void Inject(Container& services) override;
};

// An offer of a shop as a card: what it is, as far as one can know, and its price. A press asks before it is bought.
class UIShopOffer final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr Vector2 Size{250, 470};

    std::shared_ptr<ShopOffer> Offer; // set by the template, like the next one
    Text* Available = nullptr;        // how many there are; none when there is no limit

    Event<> OnPurchased;

    void Inject(Container& services) override;
    void AskToBuy();

private:
    ProfileInterface* _operations = nullptr;
    const ILocalProfile* _profile = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    DismissableOverlayManager* _overlays = nullptr;
};

UIShopOffer& AddUIShopOffer(SceneObject& parent, std::shared_ptr<ShopOffer> offer);

// A row of offers. One that is sold out goes.
void PopulateShopOffers(SceneObject& row, const std::vector<std::shared_ptr<ShopOffer>>& offers);
