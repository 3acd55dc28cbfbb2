#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "hud/buttons/LocalGorvald.h"
#include "hud/menus/ArenaUIMenu.h"
#include "sim/entities/TowerSlot.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"

// What slug towers and defense towers have in common: call the Gorvald there, build another tower there, or none.
class ArenaUITowerMenu : public ArenaUIMenu
{
protected:
    void OfferChanges(const QvSim::TowerSlot& slot, std::function<void()> sell)
    {
        OfferGorvald(slot);
        Offer({.Name = "Change", .Picture = "Pictures/hud/hammer", .Label = "Change", .Choose = [this, &slot] {
                   OpenInstead(slot);
               }});
        Offer({.Name = "Sell",
               .Picture = "Pictures/hud/trash",
               .Label = "Remove",
               .Plate = "button_red",
               .Choose = std::move(sell)});
    }

private:
    void OfferGorvald(const QvSim::TowerSlot& slot)
    {
        const auto& kind = LocalPlayer()->Player.Loadout.Gorvald;
        if (!kind)
            return;
        MenuOption call{.Name = "MoveGorvald", .Picture = "Icons/Gorvalds/" + kind->ResourceId, .Label = "Come here"};
        const QvSim::Gorvald* gorvald = TryGetLocalGorvald(*Teams, *World);
        if (gorvald && gorvald->IsAlive() && gorvald->FinishedMoveCooldown && gorvald->Position != slot.Position)
            call.Choose = [this, &slot, gorvald] { Orders->MoveGorvald(slot, *gorvald); };
        if (gorvald && gorvald->IsAlive() && !gorvald->FinishedMoveCooldown)
            call.Progress = RestedShare(*gorvald);
        Offer(std::move(call));
    }
};
