#include "menus/parts/Currencies.h"

#include "encounters/IMenuAnalytics.h"
#include "engine/container/Container.h"
#include "engine/ui/PointerHandlers.h"
#include "look/Build.h"
#include "look/motion/CountingNumber.h"
#include "menus/navigation/NavPanelManager.h"
#include "profile/LocalProfile.h"

namespace
{
// Gems look as if they could be pressed. Designers are told how often somebody tries.
class GemPresses final : public Component, public IPressHandler
{
public:
    void Inject(Container& services) override { _analytics = &services.Get<IMenuAnalytics>(); }
    void OnPointerPress(const PointerEvent&) override { ++_count; }
    bool TakesQuickPresses() const override { return true; }
    void OnDestroy() override
    {
        if (_count > 0)
            _analytics->ReportGemPresses(_count);
    }

private:
    IMenuAnalytics* _analytics = nullptr;
    int _count = 0;
};
} // namespace

void AddCurrencies(SceneObject& screen, float fromTheRight)
{
    auto& inventory = screen.Services().Get<ILocalProfile>().Inventory;
    float right = Look::Margin + fromTheRight;
    for (const auto currency : {CurrencyType::Premium, CurrencyType::Basic}) {
        const bool isPremium = currency == CurrencyType::Premium;
        CountingNumber& number =
            AddAmount(screen, isPremium ? "Gems" : "Coins", isPremium ? "Pictures/hud/gem" : "Pictures/hud/coin",
                      inventory.GetCurrencyAmount(currency));
        SceneObject& plate = *number.Object().Parent();
        plate.Rect()->Place(Anchor::UpperRight, {-right, -Look::Margin - 6}, {164, 76});
        if (isPremium)
            plate.Add<GemPresses>();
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
