#include "sim/managers/TeamManager.h"

#include "base/Log.h"
#include "base/Text.h"
#include "sim/ai/AutonomousAIv1.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/managers/NexusManager.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/maps/MapData.h"
#include "sim/maps/SimTileHelper.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>
#include <stdexcept>

namespace QvSim
{

namespace
{
template <class... Arguments>
[[noreturn]] void Fail(std::string_view pattern, const Arguments&... arguments)
{
    throw std::logic_error(Format(pattern, arguments...));
}
} // namespace

TeamManager::TeamManager(SimWorld& world) : _world(world) {}
TeamManager::~TeamManager() = default;

SimTeam& TeamManager::CreateTeam(TeamNumber number)
{
    if (TryGetTeam(number))
        Fail("Tried creating with number '{0}', but a team with that number already exists in simulation", number);
    const int index = static_cast<int>(_activeTeams.size());
    if (index == TeamSet::MaxTeams)
        Fail("Tried creating team '{0}', but a battle has room for {1} teams", number, TeamSet::MaxTeams);
    return *_activeTeams.emplace_back(std::make_unique<SimTeam>(number, index));
}

SimTeam* TeamManager::TryGetTeam(TeamNumber number) const
{
    for (const auto& team : _activeTeams)
        if (team->TeamNumber == number)
            return team.get();
    return nullptr;
}

SimPlayer& TeamManager::IntroducePlayerToGame(const EncounterSetup::PlayerSetup& setup)
{
    const PlayerNumber number = setup.PlayerNumber;
    SimTeam* team = TryGetTeam(setup.TeamNumber);
    if (!team)
        Fail("Unable to find team with TeamNumber '{0}'", setup.TeamNumber);
    if (_world.Players->TryGetPlayer(number))
        Fail("Tried introducing player with PlayerNumber '{0}', but a player with this number already exists", number);
    if (!PlayerNumbers.GetIsPlayerNumberReserved(number))
        Fail("Tried introducing player with PlayerNumber '{0}', but that number has yet to be reserved", number);
    if (!PlayerNumbers.TryClaimPlayerNumber(number))
        Fail("Tried introducing player with PlayerNumber '{0}', but this PlayerNumber has already been claimed",
             number);

    SimPlayer& player = _world.Players->AddPlayer(std::make_unique<SimPlayer>(setup, _world.Events));
    AssignToTeam(number, setup.TeamNumber);
    if (!team->AssignedNexus)
        SpawnNexuses(*team, player);
    const Nexus* nexus = _world.Querier->Bases.TryGetNexus(team->TeamNumber);
    if (!nexus)
        Fail("Expected to find nexus for TeamNumber '{0}' but couldn't", team->TeamNumber);
    if (player.Loadout.Gorvald)
        BringInGorvald(player, nexus->Position);
    BuildStartingTowers(player, nexus->Position);
    if (player.Setup.AISetup)
        TurnPlayerToAi(player, *player.Setup.AISetup);
    return player;
}

SimPlayer& TeamManager::ReserveAndIntroduce(EncounterSetup::PlayerSetup setup)
{
    if (setup.PlayerNumber == PlayerNumber::None)
        setup.PlayerNumber = PlayerNumbers.ReserveFirstUnusedPlayerNumber();
    else if (!PlayerNumbers.TryReservePlayerNumber(setup.PlayerNumber))
        Fail("Tried reserving PlayerNumber '{0}', but it has already been reserved", setup.PlayerNumber);
    return IntroducePlayerToGame(setup);
}

void TeamManager::SpawnNexuses(SimTeam& team, SimPlayer& owner)
{
    const ISimGorvaldInstanceData* gorvald = owner.Loadout.Gorvald.get();
    const int health = 100 + (gorvald ? 50 * gorvald->Level : 0);
    for (const MODNexus& place : _world.Map.AllNexii())
        if (team.TeamNumber == place.TeamNumber)
            team.AssignedNexus = _world.Managers.Nexus->SpawnNexus({.Owner = &owner, .Health = health},
                                                                   SimTileHelper::CenterOfTile(place.Coord()));
}

// Each ability of the loadout meets the slot at its place, and comes along when a stat of the Gorvald can drive it.
void TeamManager::BringInGorvald(SimPlayer& player, FixedVector2 nexusPosition)
{
    const ISimGorvaldInstanceData& kind = *player.Loadout.Gorvald;
    const GorvaldStats& stats = player.Gorvald.emplace(kind).Stats;
    const int count = std::min(player.Loadout.Abilities.Count(), static_cast<int>(kind.Slots.size()));
    for (int i = 0; i < count; ++i) {
        const ISimGorvaldAbilityInstanceData& ability = player.Loadout.Abilities[i];
        const auto slotFlags = kind.Slots[i].SlotFlags;
        if (const auto driving = stats.TryGetStatForFlags(slotFlags, ability.SlotFlags))
            player.Abilities.Add(GorvaldAbility(ability, driving->Stat));
    }
    _world.Managers.Gorvalds->SpawnGorvald({.GorvaldData = &kind, .Owner = &player, .NexusPosition = nexusPosition});
}

// Slug towers stand next to the nexus, defense towers as far out as the team holds slots.
void TeamManager::BuildStartingTowers(SimPlayer& player, FixedVector2 nexusPosition)
{
    const BaseQuerier& bases = _world.Querier->Bases;
    const TeamNumber team = player.CurrentTeam->TeamNumber;
    const StartingPlayerConditions& start = player.Setup.StartingPlayerConditions;
    const auto& slugs = player.Loadout.Slugs;
    for (int i = 0; i < start.StartingSlugTowers && slugs.Count() > 0; ++i)
        if (TowerSlot* slot = bases.GetNearestTowerSlot(nexusPosition, team, {}, false))
            _world.Managers.SlugTowers->SpawnTower(
                {.Owner = &player, .SlugData = &slugs[i % slugs.Count()], .Slot = slot});
    for (int i = 0; i < start.StartingDefenseTowers && player.Loadout.Buildings.Count() > 0; ++i)
        if (TowerSlot* slot = bases.GetFarthestTowerSlot(nexusPosition, team, {}, false))
            _world.Managers.DefenseTowers->Spawn({.TowerData = &player.Loadout.Buildings[0], .Slot = slot}, player);
}

void TeamManager::AssignToTeam(PlayerNumber playerNumber, TeamNumber teamNumber)
{
    SimPlayer* player = _world.Players->TryGetPlayer(playerNumber);
    if (!player)
        Fail(
            "Attempted to assign player with number '{0}' to team '{1}', but failed to find a player with PlayerNumber "
            "'{2}'",
            playerNumber, teamNumber, playerNumber);
    SimTeam* team = TryGetTeam(teamNumber);
    if (!team)
        Fail("Attempted to assign player with number '{0}' to team '{1}', but failed to find a team with TeamNumber "
             "'{2}'",
             playerNumber, teamNumber, teamNumber);
    if (player->CurrentTeam == team)
        return;
    if (player->CurrentTeam)
        std::erase(player->CurrentTeam->CurrentPlayers, player);
    player->CurrentTeam = team;
    team->CurrentPlayers.push_back(player);
}

void TeamManager::TurnPlayerToAi(SimPlayer& player, const EncounterSetup::AISetup& setup)
{
    player.EnableAIMode(std::make_unique<AutonomousAIv1>(setup));
    player.AI->Initialize(_world, player); // only now: it wants its queue
}

void TeamManager::TurnAiToPlayer(SimPlayer& player)
{
    Log::Information(Format("Turning AI to Player {0}", player.PlayerNumber));
    player.DisableAIMode();
}

} // namespace QvSim
