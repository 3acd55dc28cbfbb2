#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaPlayer.h"
#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "hud/menus/ArenaUIMenu.h"
#include "look/Build.h"
#include "look/parts/KindName.h"
#include "sim/entities/TowerSlot.h"

// On a free slot: build a tower of the loadout.
class ArenaUIBuildMenu : public ArenaUIMenu
{
protected:
    bool Populate() override
    {
        const auto* slot = Tapped<QvSim::TowerSlot>();
        if (!slot || !Orders->MayBuildOn(*slot, *LocalPlayer(), *World))
            return false;
        OfferTowers(*slot, "", [] {});
        return true;
    }

    // All but one kind. Room is made when it is sure that the tower can be built.
    void OfferTowers(const QvSim::TowerSlot& slot, const std::string& butNot, const std::function<void()>& makeRoom)
    {
        const auto offer = [&](const ItemInBattle& item, const PictureTable& pictures, int row, int cost, auto build) {
            const QvSim::IDataInstance& kind = *item.Kind;
            if (kind.ResourceId == butNot)
                return;
            const auto choose = [this, cost, makeRoom, build] {
                if (!LocalPlayer()->CanAfford(cost))
                    return;
                makeRoom();
                if (build())
                    Hide(); // the tower may take a second to come
            };
            Offer({.Name = kind.ResourceId,
                   .Picture = InOwnColor(pictures, kind.ResourceId),
                   .About = Format("{0}: {1}", NameOf(kind), PurposeOf(kind)),
                   .Row = row,
                   .Cost = cost,
                   .Choose = choose,
                   .Item = item});
        };
        const QvSim::SimPlayerLoadout& loadout = LocalPlayer()->Player.Loadout;
        for (const auto& slug : loadout.Slugs.All)
            if (const auto record = World->Data.SlugAgents.TryGet(slug->ResourceId))
                offer(AsTrained(*slug, LocalPlayer()->Player), Pictures->SlugTowers, 0, slug->TowerBuildCost,
                      [this, &slot, record] { return Orders->BuildSlugTower(slot, *record); });
        for (const auto& building : loadout.Buildings.All)
            offer({building.get(), {.VisibleStats = &UIStats::BuildSlugTowerButtonConfig}}, Pictures->DefenseTowerIcons,
                  1, building->EnergyCost,
                  [this, &slot, building] { return Orders->BuildDefenseTower(slot, building->ResourceId); });
    }
};
