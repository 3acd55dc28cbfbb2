#pragma once
#include "arena/commands/ArenaCommandInterface.h"
#include "arena/teams/ArenaTeamManager.h"
#include "hud/menus/ArenaUIMenu.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/players/SimTeam.h"

// On a stock of the team's: train a worker who carries it home. It is always that of the team's first player.
class ArenaUIResourcePatchMenu final : public ArenaUIMenu
{
    bool Populate() override
    {
        const auto* patch = Tapped<QvSim::ResourcePatch>();
        const QvSim::SimTeam* team = LocalPlayer()->Player.CurrentTeam;
        if (!patch || !patch->IsCaptured || patch->Owner().TryGetTeamOwner() != team ||
            patch->NumWorkers() >= patch->MaxWorkers)
            return false;
        const QvSim::SimPlayer* first = Teams->TryGetFirstPlayer(team->TeamNumber);
        const auto worker = first ? first->Loadout.WorkerData : nullptr;
        if (!worker)
            return false;
        Offer({.Name = "Worker",
               .Picture = InOwnColor(Pictures->WorkerIcons, "flopper"),
               .Label = "Worker",
               .About = "It carries energy home",
               .IsQuick = true,
               .Cost = worker->WorkerSpawnCost,
               .Choose = [this, patch] { Orders->BuildWorker(*patch); }});
        return true;
    }
};
