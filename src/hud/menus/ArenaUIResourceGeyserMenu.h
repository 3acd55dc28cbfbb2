#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaPlayer.h"
#include "hud/menus/ArenaUIMenu.h"
#include "sim/commands/Executors.h"
#include "sim/entities/ResourceGeyser.h"

// On a geyser of the team's: build the extractor that makes it pay.
class ArenaUIResourceGeyserMenu final : public ArenaUIMenu
{
    bool Populate() override
    {
        const auto* geyser = Tapped<QvSim::ResourceGeyser>();
        if (!geyser || !QvSim::IsOpenTo(LocalPlayer()->Player, *geyser))
            return false;
        Offer({.Name = "Extractor",
               .Picture = InOwnColor(Pictures->Sites, "extractor"),
               .Label = "Build Extractor",
               .About = "It brings energy from here",
               .Cost = QvSim::ResourceGeyser::ExtractorCost,
               .Choose = [this, geyser] {
                   if (Orders->BuildExtractor(*geyser))
                       Hide();
               }});
        return true;
    }
};
