#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "hud/menus/ArenaUIMenu.h"
#include "sim/entities/Nexus.h"

// On the player's nexus: let it earn more energy.
class ArenaUINexusMenu final : public ArenaUIMenu
{
    bool Populate() override
    {
        const auto* nexus = Tapped<QvSim::Nexus>();
        if (!nexus || nexus->Owner().TryGetTeamOwner() != LocalPlayer()->Player.CurrentTeam)
            return false;
        if (const auto* next = nexus->Upgrades.NextUpgrade())
            OfferUpgrade(*next, "Earn more", [this, nexus] { Orders->UpgradeResourceNexus(*nexus); });
        else
            Offer({.Name = "Best", .Picture = "Pictures/hud/energy", .Label = "Earns all it can"});
        return true;
    }
};
