#pragma once
#include "base/FixedVector2.h"
#include "data/maps/TileCoord.h"
#include "sim/entities/UnitGroup.h"
#include "sim/players/FactionSpecifier.h"
#include "sim/queriers/TeamQuerier.h"

#include <optional>
#include <vector>

namespace QvSim
{

// A computer opponent's picture of the battle, taken once a second before it decides. "Own" is what obeys this player
// alone, "our" the player's team with its allies, "enemy" every team that ours is at war with.
class AISurveyor
{
public:
    AISurveyor(const SimPlayer& player, SimWorld& world); // throws for a team without a nexus
    void Update();

    FactionSpecifier OurSide() const;
    FactionSpecifier EnemySide() const;
    Fixed DistanceToNexus(FixedVector2 position) const { return Distance(position, NexusPosition); }

    FixedVector2 NexusPosition;
    std::optional<FixedVector2> ClosestEnemyNexusPosition;
    std::vector<TileCoord> MostWalkableTiles; // open ground off the map's edges; none on a narrow map

    int OwnSlugTowers = 0;
    int EnemyNumSlugTowers = 0;
    int OurNumDefenseTowers = 0;
    int OurNumEmptyTowerSlots = 0;

    int OwnSlugsTraining = 0; // orders, not slugs
    int OwnSlugsTrained = 0;  // entries of the pen
    int NumEnemySlugsTrained = 0;

    int OurNumWorkers = 0;
    int EnemyNumWorkers = 0;
    int OurIncome = 0;
    Fixed OurTotalEnergy;
    Fixed EnemyTotalEnergy;

    int OurNumUpgrades = 0;
    int EnemyNumUpgrades = 0;
    int OwnTowersWithUpgradesAvailable = 0;

    int OurNumSlugs = 0; // in the field
    int EnemyNumSlugs = 0;
    Fixed OurTotalSlugThreat;
    Fixed TotalEnemySlugThreat;
    Fixed LargestEnemySlugThreat;
    std::optional<Fixed> LargestEnemySlugThreatDistToOurNexus;

    // A threat is the more urgent the nearer it is to our nexus.
    Fixed TotalEnemySlugThreatUrgency;
    Fixed MostUrgentEnemySlugThreatUrgency;
    const UnitGroup* MostUrgentEnemyUnitThreatGroup = nullptr; // what harms is cast on this one
    std::optional<Fixed> MostUrgentEnemySlugThreatDistToOurNexus;
    const UnitGroup* MostUrgentBuffTarget = nullptr; // our group nearest to it

    // What we should worry about when the enemy has more slugs.
    int EnemySlugAdvantage() const
    {
        return NumEnemySlugsTrained + 2 * (EnemyNumSlugs - OurNumSlugs) - OwnSlugsTrained;
    }
    // How well we are off, at least 1/2.
    Fixed AdvantageFactor() const
    {
        return Max((EconAdvantage() + TechAdvantage()) * Fixed::Ratio(1, 20), Fixed::Ratio(1, 2));
    }
    Fixed EconAdvantage() const;
    Fixed TechAdvantage() const { return 5 * (OurNumUpgrades - EnemyNumUpgrades); }
    void PopulateAdvantageStrings(std::vector<std::string>& lines) const;

    bool IsGroupOnItsWayTo(FixedVector2 position, Fixed radius) const; // one of ours

    // Stands in for chance where a choice should vary: it follows from the survey, so every device chooses alike.
    int SpreadIndex(int count) const;
    std::optional<FixedVector2> RallyPoint() const; // none on a narrow map

private:
    void FindMostWalkableTiles();
    void UpdatePlayers();
    void UpdateTowers();
    void UpdateIncome();
    void UpdateThreat();
    void UpdateBuffTarget();

    const SimPlayer& _player;
    SimWorld& _world;
};

} // namespace QvSim
