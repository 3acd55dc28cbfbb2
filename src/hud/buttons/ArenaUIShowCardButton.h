#pragma once
#include "cards/UIItemCard.h"
#include "engine/scene/Component.h"

class ArenaUIHUD;
class HudHint;
struct ArenaConfig;
namespace QvSim
{
class SimPlayer;
struct IDataInstance;
struct ISimSlugInstanceData;
} // namespace QvSim

// An item in a battle, and which of its stats its card tells.
struct ItemInBattle {
    const QvSim::IDataInstance* Kind = nullptr; // or none
    UIItemCard::Config Card = {};
};
ItemInBattle AsTrained(const QvSim::ISimSlugInstanceData& slug, QvSim::SimPlayer& owner); // as its towers improved it

// Makes its object's Button open the card of an item. A battle that waits for nobody stays in view meanwhile.
class ArenaUIShowCardButton final : public Component
{
public:
    void Offer(const ItemInBattle& item); // the button is there while there is an item
    void CloseCard();                     // that lies beside a match

    void Inject(Container& services) override;

private:
    void ShowCard();

    const ArenaConfig* _battle = nullptr;
    ArenaUIHUD* _hud = nullptr;
    HudHint* _hint = nullptr;
    ItemInBattle _item;
};
