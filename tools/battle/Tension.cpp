/*
 * Measures how exciting battles are for player 1: losses, changes of the lead, and whether there
 * is something to choose from when buying. Watch follows events and the health of the nexus on
 * every frame, and compares sides and purse every 20 frames. All of this gathers in _now, from
 * which EndBattle takes one value per battle for each list. Text then sums up the lists, some by
 * their middle and some by their mean.
 */
#include "Tension.h"

#include "Strength.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/UnitTower.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <set>

using namespace QvSim;

namespace
{
constexpr int FramesBetweenLooks = 20;
constexpr int MinuteTwo = 1200;

double MiddleOf(std::vector<double> values)
{
    std::ranges::sort(values);
    // With an even number this is the upper of the two in the middle: 1, 2, 3, 4 gives 3.
    return values.empty() ? 0 : values[values.size() / 2];
}
double MeanOf(const std::vector<double>& values)
{
    return std::reduce(values.begin(), values.end()) / static_cast<double>(std::max<std::size_t>(1, values.size()));
}
bool IsOurs(const BaseEntity& tower)
{
    return tower.Owner().GetPlayerOwner().PlayerNumber == 1;
}
} // namespace

void Tension::Watch(Battle& battle)
{
    for (const SimEvent* event : battle.World().Events.AllEvents()) {
        if (const auto* slugTower = event->As<SlugTowerDestroyedEvent>())
            _now.TowersLost += IsOurs(*slugTower->Tower);
        else if (const auto* defenseTower = event->As<DefenseTowerDestroyedEvent>())
            _now.TowersLost += IsOurs(*defenseTower->Tower);
    }
    // Without a nexus the lowest health seen so far stays. The 1.0 keeps the division from being
    // done in whole numbers.
    if (const Nexus* home = battle.World().Querier->Bases.TryGetNexus(1))
        _now.LeastHealth = std::min(_now.LeastHealth, 1.0 * home->Body.Health / home->Body.MaxHealth);
    if (battle.Frame % FramesBetweenLooks != 0)
        return;
    CompareSides(battle);
    if (battle.Frame >= MinuteTwo)
        LookAtPurse(battle);
}

void Tension::CompareSides(Battle& battle)
{
    SimWorld& world = battle.World();
    const double ours =
        StrengthOnField(world, FactionSpecifier::AlliesOf(1)) + StrengthInPen(*world.Players->TryGetPlayer(1));
    const double theirs =
        StrengthOnField(world, FactionSpecifier::EnemiesOf(1)) + StrengthInPen(*world.Players->TryGetPlayer(2));
    // A lead needs a fifth more than the other side: 130 against 100 leads, 110 against 100
    // doesn't. In between the old leader stays, so small swings don't count as changes.
    const int leader = ours > 1.2 * theirs ? 1 : theirs > 1.2 * ours ? 2 : 0;
    if (leader == 0 || leader == _now.Leader)
        return;
    // The first lead of a battle isn't a change, but LastChange notes its frame all the same. This
    // must come before Leader is overwritten.
    _now.LeadChanges += _now.Leader != 0;
    _now.Leader = leader;
    _now.LastChange = battle.Frame;
}

void Tension::LookAtPurse(Battle& battle)
{
    const BaseQuerier& bases = battle.World().Querier->Bases;
    // One entry per look, so the size of Energy is also the number of looks that EndBattle divides
    // by.
    _now.Energy.push_back(battle.World().Players->TryGetPlayer(1)->Energy.ToDouble());
    std::set<std::string> wares;
    if (const Nexus* home = bases.TryGetNexus(1); home && home->Upgrades.NextUpgrade())
        wares.insert("income");
    if (bases.GetNumTowerSlots(FactionSpecifier::AlliesOf(1), false) > 0)
        wares.insert("tower");
    // The set takes each kind of tower once: three alike that can be upgraded are one ware, not
    // three. Prices play no part here.
    for (const UnitTower& tower : bases.GetUnitTowers(PlayerNumber(1)))
        if (tower.Upgrades.NextUpgrade())
            wares.insert(tower.ResId());
    _now.TimesWithAChoice += wares.size() >= 2;
}

void Tension::EndBattle(const Battle& battle)
{
    ++_battles;
    _battlesThatHurt += _now.TowersLost > 0 || _now.LeastHealth <= 0.9;
    _leadChanges.push_back(_now.LeadChanges);
    // As a share of the battle, so that short and long ones compare: a last change at frame 900 of
    // 1200 gives 0.75.
    _lastChange.push_back(static_cast<double>(_now.LastChange) / static_cast<double>(battle.Frame));
    _leastHealth.push_back(_now.LeastHealth);
    _towersLost.push_back(_now.TowersLost);
    // A battle that was over before minute two has no looks at the purse. It is left out of energy
    // and choice, where it would divide by zero, but counts in all the rest.
    if (_now.Energy.empty())
        return;
    _energy.push_back(MiddleOf(_now.Energy));
    _choice.push_back(static_cast<double>(_now.TimesWithAChoice) / static_cast<double>(_now.Energy.size()));
}

std::string Tension::Text() const
{
    char text[300];
    std::snprintf(text, sizeof text,
                  "hurt in %d %%: %.1f towers lost, nexus down to %.0f %%; the lead changed %.1f times, last after "
                  "%.0f %%; from minute 2 on %.0f energy, a choice of purchases for %.0f %%",
                  100 * _battlesThatHurt / std::max(1, _battles), MeanOf(_towersLost), 100 * MiddleOf(_leastHealth),
                  MeanOf(_leadChanges), 100 * MiddleOf(_lastChange), MiddleOf(_energy), 100 * MeanOf(_choice));
    return text;
}
