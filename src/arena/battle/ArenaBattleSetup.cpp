#include "arena/battle/ArenaBattleSetup.h"

#include "arena/battle/ArenaConfig.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/camera/ArenaCameraViewController.h"
#include "arena/teams/ArenaPlayerSpawnHandler.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"
#include "sim/managers/GorvaldAreaManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/MapSetup.h"
#include "sim/world/Simulation.h"

#include <cmath>

using namespace QvSim;

namespace
{
// From one's own nexus to the enemy's. When they are too far apart to tell slugs from each other, it looks only as far
// ahead as one's own nexus stays in view.
void ShowBothNexuses(StandardIsometricCameraController& camera, const Vector3& home, const Vector3& enemy,
                     Vector2 screen)
{
    constexpr float HeightAtDistanceOne = 0.175f; // of what the camera's lens of 10° takes in
    constexpr float FarthestDistance = 125;
    constexpr Vector2 Building{7, 5.5f};      // room for the buildings themselves
    constexpr Vector2 FreeShare{0.9f, 0.77f}; // of the screen, between the buttons
    constexpr Vector3 AboveTheCards{-1, 0, -1};

    const Vector3 way = enemy - home;
    const Vector2 span{std::abs(way.X - way.Z) / std::sqrt(2.0f), std::abs(way.X + way.Z) / std::sqrt(6.0f)};
    const Vector2 seen{FreeShare.X * HeightAtDistanceOne * screen.X / screen.Y, FreeShare.Y * HeightAtDistanceOne};
    const float wanted = std::max((span.X + Building.X) / seen.X, (span.Y + Building.Y) / seen.Y);
    const float distance = std::min(wanted, FarthestDistance);
    const float share = std::min({1.0f, (seen.X * distance - Building.X) / std::max(span.X, 1.0f),
                                  (seen.Y * distance - Building.Y) / std::max(span.Y, 1.0f)});
    camera.LookAt(home + way * (share / 2) + AboveTheCards, distance);
}
} // namespace

void ArenaBattleSetup::AssembleWorld()
{
    auto& simulation = _services->Get<Simulation>();
    const auto& request = _services->Get<const ArenaConfig>();
    for (const ArenaTeamConfig& team : request.InitialTeamConfigs)
        _services->Get<ArenaTeamManager>().AddTeam(team);

    AllianceMapper& alliances = simulation.World.Managers.TeamManager->Alliances;
    for (const auto& [team, allies] : request.InitialTeamAllianceMapper.AllDeclaredAllies)
        for (const TeamNumber ally : allies)
            alliances.AddDeclaredAlly(team, ally, false);
    for (const auto& [team, enemies] : request.InitialTeamAllianceMapper.AllDeclaredBelligerents)
        for (const TeamNumber enemy : enemies)
            alliances.AddDeclaredBelligerent(team, enemy, false);

    SpawnMapObjects(simulation.World);
    _services->Get<ArenaPlayerSpawnHandler>().IntroduceInitialPlayers(request.InitialPlayerConfigs);
    simulation.World.Managers.ResourceGeysers->CreateExtractorsForAllOwnedGeysers();
    simulation.Start();
}

void ArenaBattleSetup::SpawnOpeningViews()
{
    SimWorld& world = _services->Get<SimWorld>();
    ArenaObjectManager& views = _services->Get<ArenaObjectManager>();
    for (const TowerSlot& slot : world.Querier->Bases.GetTowerSlots())
        views.TowerSlots.Spawn(slot, true);
    for (const ResourcePatch& patch : world.Querier->Resources.AllResourcePatches())
        views.ResourcePatches.Spawn(patch, true);
    for (const ResourceGeyser& geyser : world.Querier->Resources.AllResourceGeysers())
        views.Geysers.Spawn(geyser, true);
    for (const GorvaldArea& area : world.Managers.GorvaldAreas->AllGorvaldAreas)
        views.SpawnGorvaldArea(area);

    Vector3 home;
    Vector3 enemy;
    for (const Nexus& nexus : world.Querier->Bases.GetNexuses()) {
        const SimTeam* team = nexus.Owner().TryGetTeamOwner();
        const bool isHome = team && team->TeamNumber == TeamNumber::HomeTeam;
        (isHome ? home : enemy) = views.Nexii.Spawn(nexus, true)->Object().Position();
    }
    ShowBothNexuses(_services->Get<ArenaCameraViewController>().CameraController(), home, enemy,
                    _services->Get<Screen>().Size());
}
