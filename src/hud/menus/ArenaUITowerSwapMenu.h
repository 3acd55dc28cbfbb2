#pragma once
#include "engine/ui/Calm.h"
#include "engine/ui/Pointers.h"
#include "hud/menus/ArenaUIBuildMenu.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/UnitTower.h"

// On a slot with a tower of the player's: build another one, for which the old one is sold.
class ArenaUITowerSwapMenu final : public ArenaUIBuildMenu
{
    void Inject(Container& services) override
    {
        ArenaUIBuildMenu::Inject(services);
        // It lies where "Change" was: who taps on there means no other tower yet.
        OnRaised.Subscribe([](ArenaUIMenu& menu) { Calm::Await(menu.Object(), Pointers::SecondsOfDoubleTap, 3); })
            .AddTo(*this);
    }

    bool Populate() override
    {
        const auto* slot = Tapped<QvSim::TowerSlot>();
        return slot && (OfferInsteadOf<QvSim::UnitTower>(*slot, slot->SlugTowerRef, &Seller::SellSlugTower) ||
                        OfferInsteadOf<QvSim::DefenseTower>(*slot, slot->DefenseTowerRef, &Seller::SellDefenseTower));
    }

    using Seller = ArenaCommandInterface;
    template <class Tower>
    bool OfferInsteadOf(const QvSim::TowerSlot& slot, QvSim::EntityRef standing, bool (Seller::*sell)(const Tower&))
    {
        const auto* tower = World->Get<Tower>(standing);
        if (!IsOwnAndBuilt(tower))
            return false;
        OfferTowers(slot, tower->ResId(), [this, tower, sell] { (Orders->*sell)(*tower); });
        return true;
    }
};
