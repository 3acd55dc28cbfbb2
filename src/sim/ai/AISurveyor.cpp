/*
 * Measures the battle from one player's side and leaves the results in public fields for the tasks
 * to read. The constructor finds what is taken once, the player's nexus and the open tiles; Update
 * works out the rest anew. The advantage figures, SpreadIndex and RallyPoint are computed on
 * request from those fields, so they are as old as the last Update.
 */
#include "sim/ai/AISurveyor.h"

#include "base/Text.h"
#include "sim/managers/ResourceExtractorManager.h"
#include "sim/maps/MapData.h"
#include "sim/maps/SimTileHelper.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

#include <cstdlib>
#include <stdexcept>

namespace QvSim
{

AISurveyor::AISurveyor(const SimPlayer& player, SimWorld& world) : _player(player), _world(world)
{
    const Nexus* nexus = world.Querier->Bases.TryGetNexus(player.CurrentTeam->TeamNumber);
    // Distances, threat urgencies and the search for the nearest enemy nexus all start from this
    // position, so there is no survey without it.
    if (!nexus)
        throw std::logic_error("Expected to find nexus but couldn't");
    NexusPosition = nexus->Position;
    FindMostWalkableTiles();
}

void AISurveyor::FindMostWalkableTiles()
{
    // Leaves out four cells on each side: a layer 20 cells wide gives x from 4 to 15, and one of 8
    // or fewer in either direction gives no tiles at all.
    constexpr int Margin = 4;
    const Nav::GridLayer& layer = _world.Map.BaseAStarGridLayer;
    for (int x = Margin; x < layer.NumCellsWide - Margin; ++x)
        for (int z = Margin; z < layer.NumCellsDeep - Margin; ++z) {
            const TileCoord tile(x, z);
            // Walkable ground that costs more than 1 is left out too.
            if (layer.IsWalkableCoord(tile) && layer.Cost(layer.IndexOf(tile)) <= 1)
                MostWalkableTiles.push_back(tile);
        }
}

FactionSpecifier AISurveyor::OurSide() const
{
    return FactionSpecifier::AlliesOf(_player.CurrentTeam->TeamNumber);
}

FactionSpecifier AISurveyor::EnemySide() const
{
    return FactionSpecifier::EnemiesOf(_player.CurrentTeam->TeamNumber);
}

void AISurveyor::Update()
{
    UpdatePlayers();
    UpdateTowers();
    UpdateIncome();
    UpdateThreat();
    // Has to follow UpdateThreat, which picks the enemy group that this one measures from.
    UpdateBuffTarget();
}

void AISurveyor::UpdatePlayers()
{
    const Nexus* nexus = _world.Querier->Bases.TryGetNearestNexus(NexusPosition, EnemySide());
    // Empty when no enemy nexus is found, so readers have to check it before use.
    ClosestEnemyNexusPosition = nexus ? std::optional(nexus->Position) : std::nullopt;

    const TeamQuerier& teams = _world.Querier->Teams;
    const TeamNumber ours = _player.CurrentTeam->TeamNumber;
    OurTotalEnergy = EnemyTotalEnergy = 0;
    for (const auto& player : _world.Players->AllPlayers()) {
        const TeamNumber team = player->CurrentTeam->TeamNumber;
        // A team that is neither allied nor at war with ours counts on neither side.
        if (teams.GetIsInAllianceWith(team, ours))
            OurTotalEnergy += player->Energy;
        else if (teams.GetIsBelligerent(team, ours))
            EnemyTotalEnergy += player->Energy;
    }
}

void AISurveyor::UpdateTowers()
{
    const BaseQuerier& bases = _world.Querier->Bases;
    EnemyNumSlugTowers = bases.GetNumUnitTowers(EnemySide());
    OurNumDefenseTowers = bases.GetNumDefenseTowers(OurSide());
    OurNumEmptyTowerSlots = bases.GetNumTowerSlots(OurSide(), false);
    OwnSlugsTrained = _player.SlugPen.Count();
    NumEnemySlugsTrained = _world.Querier->Units.GetTrainedUnitsInPen(EnemySide());

    OwnSlugTowers = OwnSlugsTraining = OwnTowersWithUpgradesAvailable = 0;
    for (const UnitTower& tower : bases.GetUnitTowers(_player.PlayerNumber)) {
        ++OwnSlugTowers;
        // Counts the order in training and those behind it: a tower that trains with two more
        // queued adds 3.
        if (tower.Queue.IsTraining)
            OwnSlugsTraining += tower.Queue.NumQueued + 1;
        OwnTowersWithUpgradesAvailable += tower.Upgrades.HasUpgradeLevelsRemaining();
    }
    // Upgrades are summed over the whole alliance, unlike the tower figures above, which cover
    // this player's own towers.
    OurNumUpgrades = EnemyNumUpgrades = 0;
    for (const UnitTower& tower : bases.GetUnitTowers(OurSide()))
        OurNumUpgrades += tower.Upgrades.NumLevelsUpgraded;
    for (const UnitTower& tower : bases.GetUnitTowers(EnemySide()))
        EnemyNumUpgrades += tower.Upgrades.NumLevelsUpgraded;
}

void AISurveyor::UpdateIncome()
{
    OurNumWorkers = _world.Querier->Resources.GetNumWorkers(OurSide());
    EnemyNumWorkers = _world.Querier->Resources.GetNumWorkers(EnemySide());
    // Three for each worker, plus what our side's active extractors yield: 4 workers and one
    // extractor that generates 5 make 17.
    OurIncome = 3 * OurNumWorkers;
    for (const ResourceExtractor& extractor : _world.Managers.ResourceExtractors->Table.Active())
        if (_world.Querier->Teams.MatchFactionSpecifier(OurSide(), extractor))
            OurIncome += extractor.ResourcesGeneratedPerPeriod;
}

void AISurveyor::UpdateThreat()
{
    // The sums and maxima below build on these fields, so they start from zero. As the comparisons
    // are strict, a group without threat is never picked, and without a threatening enemy the
    // distances stay empty and the group null.
    OurNumSlugs = EnemyNumSlugs = 0;
    OurTotalSlugThreat = TotalEnemySlugThreat = LargestEnemySlugThreat = 0;
    TotalEnemySlugThreatUrgency = MostUrgentEnemySlugThreatUrgency = 0;
    LargestEnemySlugThreatDistToOurNexus.reset();
    MostUrgentEnemySlugThreatDistToOurNexus.reset();
    MostUrgentEnemyUnitThreatGroup = nullptr;

    const UnitAgentQuerier& units = _world.Querier->Units;
    for (const UnitGroup& group : units.GetGroups(OurSide())) {
        OurNumSlugs += group.Count();
        OurTotalSlugThreat += group.Threat();
    }
    for (const UnitGroup& group : units.GetGroups(EnemySide())) {
        const Fixed threat = group.Threat();
        EnemyNumSlugs += group.Count();
        TotalEnemySlugThreat += threat;
        if (threat > LargestEnemySlugThreat) {
            LargestEnemySlugThreat = threat;
            LargestEnemySlugThreatDistToOurNexus = DistanceToNexus(group.Position);
        }
        // Threat 10 gives an urgency of 5 at distance 30 and 10 at distance 15. The lower limit of
        // 5 prevents a division by zero and caps the urgency at three times the threat. The most
        // urgent group need not be the largest: threat 20 at distance 60 comes to just 5.
        const Fixed urgency = threat * 15 / Max(ManhattanDistance(group.Position, NexusPosition), 5);
        TotalEnemySlugThreatUrgency += urgency;
        if (urgency > MostUrgentEnemySlugThreatUrgency) {
            MostUrgentEnemySlugThreatUrgency = urgency;
            // Points at the group itself and not at a copy, so it must not be used once that group
            // is gone.
            MostUrgentEnemyUnitThreatGroup = &group;
            MostUrgentEnemySlugThreatDistToOurNexus = DistanceToNexus(group.Position);
        }
    }
}

void AISurveyor::UpdateBuffTarget()
{
    // Cleared before the early return, so that no target from the last survey remains when the
    // threat is over.
    MostUrgentBuffTarget = nullptr;
    if (!MostUrgentEnemyUnitThreatGroup)
        return;
    Fixed nearest = Fixed::Max();
    for (const UnitGroup& group : _world.Querier->Units.GetGroups(OurSide())) {
        const Fixed distance = Distance(MostUrgentEnemyUnitThreatGroup->Position, group.Position);
        if (distance < nearest) {
            nearest = distance;
            MostUrgentBuffTarget = &group;
        }
    }
}

Fixed AISurveyor::EconAdvantage() const
{
    // Energy counts with the opposite sign to workers: what we hold lowers the figure. With 6
    // workers against 4 and energy 20 against 60 it is 5 * 2 + 40 / 2 = 30.
    return 5 * (OurNumWorkers - EnemyNumWorkers) + (EnemyTotalEnergy - OurTotalEnergy) / 2;
}

void AISurveyor::PopulateAdvantageStrings(std::vector<std::string>& lines) const
{
    lines.push_back(Format("EconAdvantage: {0}", EconAdvantage()));
    lines.push_back(Format("TechAdvantage: {0}", TechAdvantage()));
    // Shows the factor as it is: 1.5, not 150.
    lines.push_back(Format("AdvantagePct: {0}", AdvantageFactor()));
}

bool AISurveyor::IsGroupOnItsWayTo(FixedVector2 position, Fixed radius) const
{
    for (const UnitGroup& group : _world.Querier->Units.GetGroups(OurSide()))
        if (group.ContainsUnitTargetingPosition(position, radius))
            return true;
    return false;
}

int AISurveyor::SpreadIndex(int count) const
{
    // The factor 100 lets changes behind the decimal point alter the choice: a sum of 12.25
    // becomes 1225, which for a count of 10 gives index 5.
    const Fixed mixture = (OurTotalSlugThreat + TotalEnemySlugThreatUrgency + OwnSlugTowers) * 100;
    // count must not be zero. A negative sum would leave a negative remainder, hence the absolute
    // value.
    return std::abs(mixture.ToInt()) % count;
}

std::optional<FixedVector2> AISurveyor::RallyPoint() const
{
    // Also keeps SpreadIndex from dividing by zero.
    if (MostWalkableTiles.empty())
        return std::nullopt;
    const int index = SpreadIndex(static_cast<int>(MostWalkableTiles.size()));
    return SimTileHelper::CenterOfTile(MostWalkableTiles[index]);
}

} // namespace QvSim
