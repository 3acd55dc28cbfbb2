#include "menus/parts/Currencies.h"

#include "engine/container/Container.h"
#include "look/Build.h"
#include "look/motion/CountingNumber.h"
#include "menus/navigation/NavPanelManager.h"
#include "profile/LocalProfile.h"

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
