#pragma once
#include "arena/battle/FixUtil.h"
#include "base/Text.h"
#include "hud/menus/ArenaUITowerMenu.h"
#include "hud/menus/UpgradeGain.h"
#include "look/parts/KindName.h"
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimSlugInstanceData.h"

// On a slug tower of the player's: make its slugs stronger, or train one more at once.
class ArenaUISlugUpgradeMenu final : public ArenaUITowerMenu
{
    bool Populate() override
    {
        const auto* tower = Tapped<QvSim::UnitTower>();
        if (!IsOwnAndBuilt(tower))
            return false;
        if (const auto* next = tower->Upgrades.NextUpgrade())
            OfferUpgrade(*next, UpgradeGain::OfLevel(*next), [this, tower] { Orders->UpgradeSlug(*tower); });
        else
            OfferBest("Its slugs are as strong as they can be");
        const int waiting = tower->Queue.NumQueued;
        MenuOption train{.Name = "Train",
                         .Picture = InOwnColor(Pictures->SlugIcons, tower->ResId()),
                         .Label = waiting > 0 ? Format("Train +{0}", waiting) : "Train",
                         .About = Format("{0}: {1}", NameOf(tower->SlugData()), PurposeOf(tower->SlugData())),
                         .IsQuick = true,
                         .Cost = tower->SlugData().SlugSpawnCost,
                         .Item = AsTrained(tower->SlugData(), LocalPlayer()->Player)};
        if (tower->CanQueueSlugToTrain())
            train.Choose = [this, tower] { Orders->QueueSlugToTrain(*tower); };
        if (tower->Queue.IsTraining)
            train.Progress = FixUtil::ShareDone(tower->SlugData().BuildTime, tower->Queue.SecondsRemaining());
        Offer(std::move(train));
        OfferChanges(tower->Slot(), [this, tower] { Orders->SellSlugTower(*tower); });
        return true;
    }
};
