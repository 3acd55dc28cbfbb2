#include "hud/buttons/ArenaUIShowCardButton.h"

#include "encounters/ArenaConfig.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/plates/HudHint.h"
#include "items/instances/ItemInstances.h"
#include "look/Build.h"
#include "look/windows/UIWindow.h"
#include "sim/players/SimPlayer.h"

namespace
{
constexpr Vector2 PlaceInMatch{-20, 136}; // above the abilities: it hides neither nexus
constexpr Vector2 SizeInMatch{452, 372};
} // namespace

ItemInBattle AsTrained(const QvSim::ISimSlugInstanceData& slug, QvSim::SimPlayer& owner)
{
    const QvSim::SlugKindProgress* progress = owner.TryGetProgress(slug); // special slugs have none
    return {&slug,
            {.Stats = progress ? &progress->Upgrades.Stats : &slug.LinkedStats,
             .VisibleStats = &UIStats::TrainSlugButtonConfig}};
}

void ArenaUIShowCardButton::Inject(Container& services)
{
    _battle = &services.Get<const ArenaConfig>();
    _hud = &services.Get<ArenaUIHUD>();
    _hint = &services.Get<HudHint>();
    Object().Get<Button>()->OnPress.Subscribe([this] { ShowCard(); });
}

void ArenaUIShowCardButton::Offer(const ItemInBattle& item)
{
    _item = item;
    Object().SetActive(dynamic_cast<const IItemInstance*>(item.Kind) != nullptr); // in tests it may be none
}

void ArenaUIShowCardButton::CloseCard()
{
    if (SceneObject* open = _hud->Object().Find("Card"))
        open->Get<UIWindow>()->Dismiss();
}

void ArenaUIShowCardButton::ShowCard()
{
    const auto& item = dynamic_cast<const IItemInstance&>(*_item.Kind);
    UIItemCard::Config card = _item.Card;
    card.MaxLevel = item.ItemDef.ItemLevel; // it is here already
    if (!_battle->IsNetworkBattle)
        return RaiseItemCard(Object(), item, card);
    CloseCard();
    _hint->Hide(); // it would lie below the card
    UIWindow& window = AddItemCardWindow(_hud->Object(), item, card);
    window.Rect().Place(Anchor::LowerRight, PlaceInMatch, SizeInMatch);
    window.OnDismissed.Subscribe([&window] { window.Object().Destroy(); });
    window.Show();
}
