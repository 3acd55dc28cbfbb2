/*
 * Puts a number on slugs, on the field with the health they have left and in the pen with their
 * full health, so that sides can be compared.
 */
#include "Strength.h"

#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <algorithm>
#include <cmath>

using namespace QvSim;

double StrengthOf(const SlugStats& stats, double health)
{
    const double cooldown = std::max(0.3, stats.CooldownSeconds.CombinedValue().ToDouble());
    // The root keeps the scale even: twice the health and twice the attack make twice the
    // strength, not four times.
    return std::sqrt(std::max(0.0, health) * std::max(1, stats.Attack.CombinedValue()) / cooldown);
}

double StrengthOnField(SimWorld& world, FactionSpecifier side, std::optional<Circle> where)
{
    double sum = 0;
    for (const UnitAgent& slug : world.Querier->Units.GetAllUnitsWithin(where.value_or(Circle({}, 1000)), side))
        if (slug.UnitAliveState == UnitAliveState::Alive)
            sum += StrengthOf(slug.Stats, slug.Body.Health);
    return sum;
}

double StrengthInPen(const SimPlayer& player)
{
    double sum = 0;
    for (const TrainedUnit& unit : player.SlugPen.Waiting())
        sum += unit.Amount * StrengthOf(unit.Stats, unit.Stats.MaxHealth.CombinedValue());
    return sum;
}
