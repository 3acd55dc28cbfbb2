/*
 * Turns a PlayStyle into orders by rules of thumb. When a pause is over, Act asks its helpers one
 * after another: an ability, income or a surplus, towers, slugs, then improvements and training. A
 * helper that returns true has given its order and ends the turn, so the sequence is the list of
 * priorities. _armySize, _wantsPrize and _nextKind carry a plan from one turn to the next. Chance
 * comes from Below, often behind && or ||, so moving a condition changes all that a seed yields
 * afterwards.
 */
#include "CasualPlayer.h"

#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/DefenseTowerManager.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <algorithm>
#include <array>
#include <functional>

using namespace QvSim;

std::span<const PlayStyle> PlayStyle::All()
{
    // Each player keeps a reference to its entry, and MakeScriptedPlayer compares iterators from
    // separate calls, so the table has to be static.
    static constexpr std::array Styles{
        PlayStyle{.Name = "casual"},
        PlayStyle{.Name = "beginner", .Savings = 60, .Haste = 8},
        PlayStyle{.Name = "thrifty", .ArmySize = 2, .Savings = 10000, .Haste = 8}, // never buys slugs or research
        PlayStyle{.Name = "onlooker", .SlugTowersPerDefense = 0, .Sends = false, .Savings = 10000, .Haste = 8},
        PlayStyle{.Name = "rusher", .ArmySize = 3, .SlugTowersPerDefense = 0, .Captures = false},
        PlayStyle{.Name = "builder", .SlugTowersPerDefense = 2},
        PlayStyle{.Name = "economist", .IncomeFirst = true},
        PlayStyle{.Name = "caster", .CastsGladly = true},
    };
    return Styles;
}

Fixed CasualPlayer::SecondsToNextOrder()
{
    // In tenths of a second: a Haste of 5 draws 0 to 49, which makes a pause of 5 to 9.9 seconds.
    return _style.Haste + Fixed::Ratio(Below(10 * _style.Haste), 10);
}

void CasualPlayer::Act()
{
    // Styles that don't cast gladly toss a coin on each turn under threat; without a threat none
    // is drawn.
    const bool wantsToCast = _style.CastsGladly ? Player->Energy > 20 : IsThreatened() && Below(2) == 0;
    if (wantsToCast && CastAbility()) {
        // Update has already set a full pause; overwriting it here makes the wait shorter.
        NextOrderAt = Clock + 1; // in a fight one taps without thinking
        return;
    }
    // A quick tap or drag; the next order follows soon.
    const bool hasTooMuch = Player->Energy > _style.Savings + 50 && Player->SlugPen.CountSlugs() < 2 * _armySize;
    // Income first means before any savings are looked at. For the others a surplus goes ahead of
    // Build: with Savings of 0 that is more than 50 energy, unless the pen already holds twice an
    // army.
    if ((_style.IncomeFirst && ImproveIncome()) || (hasTooMuch && (Improve() || Train()))) {
        NextOrderAt = Clock + Fixed::Ratio(_style.Haste, 2);
        return;
    }
    if (Build() || (_style.Sends && SendSlugs()) || (Player->Energy >= _style.Savings && (Improve() || Train())))
        return;
    if (Player->Energy > 25)
        CastAbility();
}

bool CasualPlayer::IsThreatened() const
{
    return Units().TryGetNearestUnit(Home().Position, Foes(), Fixed(8));
}

// Slug towers of all kinds in turns, and a defense tower for every so many of them.
bool CasualPlayer::Build()
{
    const BaseQuerier& bases = Bases();
    const TowerSlot* slot = bases.GetFarthestTowerSlot(Home().Position, Team(), {}, false);
    if (!slot)
        return false;
    const int slugTowers = bases.GetNumUnitTowers(Ours());
    const int defenseTowers = bases.GetNumDefenseTowers(Ours());
    const auto& buildings = Player->Loadout.Buildings;
    const int share = _style.SlugTowersPerDefense;
    // With a share of 3 the first defense tower comes after two slug towers (0 < 3), the second
    // after three (3 < 4), the third after six (6 < 7). Below(buildings.Count()) needs at least
    // one building to draw from.
    if (share > 0 && slugTowers >= std::min(share, 2) && defenseTowers * share < slugTowers + 1 &&
        buildings.Count() > 0) {
        const ISimBuildingInstanceData& kind = buildings[Below(buildings.Count())];
        // Ends Build altogether, since a slug tower bought instead would use up the energy that is
        // being saved. The next turn draws a kind anew.
        if (Player->Energy < kind.EnergyCost)
            return false;
        SimCommand_BuildDefenseTower order;
        order.SlotId = slot->Ref.GlobalId;
        order.TowerRefId = kind.ResourceId;
        return Order(order);
    }
    const auto& slugs = Player->Loadout.Slugs;
    const ISimSlugInstanceData& kind = slugs[_nextKind % slugs.Count()];
    if (Player->Energy < kind.TowerBuildCost)
        return false;
    // Moves on only with an order, so a kind that is too dear now is waited for, not skipped.
    ++_nextKind;
    SimCommand_BuildUnitTower order;
    order.SlotId = slot->Ref.GlobalId;
    order.SlugRefId = kind.ResourceId;
    return Order(order);
}

// A few take a free geyser or slot on the near half of the map; whoever is an army goes against the enemy's nexus.
bool CasualPlayer::SendSlugs()
{
    const int count = Player->SlugPen.CountSlugs();
    const BaseEntity* prize = _wantsPrize && count >= _style.GroupSize ? FindPrize() : nullptr;
    // Three are enough when waiting brings no more or when foes stand near home. A prize, if there
    // is one, still goes before the attack.
    const bool isArmy = count >= _armySize || (count >= 3 && (IsPenFull() || IsThreatened()));
    if (!prize && !isArmy)
        return false;
    // Comes on top of the pause that Update has set.
    NextOrderAt += 2; // one drag for each kind
    _wantsPrize = _style.Captures && Below(3) > 0;
    // Drawn again only after a departure, so that the goal stands still while the pen fills. An
    // ArmySize of 8 gives 8 to 12, one of 3 gives 3 or 4.
    _armySize = _style.ArmySize + Below(_style.ArmySize / 2 + 1);
    return prize ? Send(WaypointTargetData(prize->Ref.GlobalId)) : StormNexus();
}

// No more come for nothing.
bool CasualPlayer::IsPenFull() const
{
    return std::ranges::none_of(Player->SlugKinds,
                                [](const SlugKindProgress& kind) { return kind.BuildState.IsTraining; });
}

const BaseEntity* CasualPlayer::FindPrize() const
{
    // Three fifths of the way from nexus to nexus, so a little beyond the middle still counts: 50
    // apart gives a reach of 30.
    const Fixed reach = Distance(Home().Position, EnemyNexus()) * Fixed::Ratio(3, 5);
    const auto isFree = [](const ResourceGeyser& geyser) { return !geyser.CapturingOwner; };
    if (const BaseEntity* geyser =
            World->Querier->Resources.TryGetNearestCapturableResourceGeyser(Home().Position, *Player, reach, isFree))
        return geyser;
    return Bases().GetNearestCapturableTowerSlot(Home().Position, Team(), reach, false);
}

// Not before three towers stand, if there is room for them.
bool CasualPlayer::Improve()
{
    const BaseQuerier& bases = Bases();
    const auto ours = Ours();
    const int towers = bases.GetNumUnitTowers(ours) + bases.GetNumDefenseTowers(ours);
    // Counts the towers of the whole side, a friend's too. Two are needed even where no slot is
    // left.
    if (towers < 2 || (towers < 3 && bases.GetNumTowerSlots(ours, false) > 0))
        return false;
    const NexusUpgrades::Level* income = Home().Upgrades.NextUpgrade();
    // The low ranks always come first, the later ones on a coin toss. If the energy doesn't
    // suffice, a cheaper tower may still get its turn.
    if (income && (income->Rank < 2 || Below(2) == 0) && ImproveIncome())
        return true;
    return ImproveCheapestTower();
}

bool CasualPlayer::ImproveCheapestTower()
{
    // One more than the player has, so that the test for a lower cost also drops what can't be
    // paid: with 45 energy the bound is 46, and an upgrade for 45 passes while one for 46 doesn't.
    int cost = Player->Energy.ToInt() + 1;
    std::function<bool()> improve;
    const auto consider = [&](const auto* upgrade, auto order) {
        if (!upgrade || upgrade->Cost >= cost)
            return;
        cost = upgrade->Cost;
        // Only remembered, as a cheaper one may follow. The order is captured by value because it
        // outlives this call.
        improve = [this, order] { return Order(order); };
    };
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber))
        consider(tower.Upgrades.NextUpgrade(), SimCommand_UpgradeSlug{{}, tower.Ref.GlobalId});
    for (const DefenseTower& tower : World->Managers.DefenseTowers->Table.Active())
        if (tower.Owner().TryGetPlayerOwner() == Player)
            consider(tower.Upgrades.NextUpgrade(), SimCommand_UpgradeDefenseTower{{}, tower.Ref.GlobalId});
    // Empty if nothing was affordable, and calling an empty function would throw.
    return improve && improve();
}

// At any tower that has none waiting.
bool CasualPlayer::Train()
{
    if (Player->Energy < 40)
        return false;
    const UnitTower* chosen = nullptr;
    int free = 0;
    // Gives each suitable tower the same chance without a list: the first is always taken, the
    // second replaces it in one of two cases, the third in one of three. Below must come last, so
    // that only suitable towers are counted.
    for (const UnitTower& tower : Bases().GetUnitTowers(Player->PlayerNumber))
        if (tower.CanQueueSlugToTrain() && tower.Queue.NumQueued == 0 && Below(++free) == 0)
            chosen = &tower;
    return chosen && Order(SimCommand_QueueUnitToTrain{{}, chosen->Ref.GlobalId});
}

bool CasualPlayer::ImproveIncome()
{
    const NexusUpgrades::Level* income = Home().Upgrades.NextUpgrade();
    return income && Player->Energy >= income->Cost && Order(SimCommand_UpgradeResourceNexus{{}, Home().Ref.GlobalId});
}

// Where the most foes fight our slugs, or are about to reach home. Fewer than three are not worth an ability.
const UnitAgent* CasualPlayer::FindCrowd() const
{
    const UnitAgentQuerier& units = Units();
    const FactionSpecifier foes = Foes();
    const UnitAgent* thickest = nullptr;
    int most = 2;
    for (const UnitAgent& foe : units.GetAllUnitsWithin(Circle(Home().Position, 100), foes)) {
        int count = 0;
        for ([[maybe_unused]] const UnitAgent& other : units.GetAllUnitsWithin(Circle(foe.Position, 3), foes))
            ++count;
        const bool isInReach =
            Distance(Home().Position, foe.Position) < 8 || units.TryGetNearestUnit(foe.Position, Ours(), Fixed(4));
        // Starting from 2, only three or more pass; among equal crowds the first one found stays.
        if (count > most && isInReach) {
            most = count;
            thickest = &foe;
        }
    }
    return thickest;
}

// Any that is ready, onto a crowd of foes, or onto friends who fight there.
bool CasualPlayer::CastAbility()
{
    const UnitAgent* foe = Player->Gorvald ? FindCrowd() : nullptr;
    if (!foe)
        return false;
    const UnitAgent* ally = Units().TryGetNearestUnit(foe->Position, Ours(), Fixed(4));
    const int first = Below(8);
    const int count = static_cast<int>(Player->Abilities.All.size());
    // Starts at a random place and goes round once, so that the first ability isn't favored. With
    // 3 abilities and a start of 7 it tries 1, 2, 0. Without abilities the loop doesn't run, and
    // nothing is divided by zero.
    for (int i = 0; i < count; ++i) {
        const GorvaldAbility& ability = Player->Abilities.All[static_cast<std::size_t>((first + i) % count)];
        const ISimGorvaldAbilityInstanceData& kind = *ability.AbilityData;
        if (!ability.IsCooledDown() || Player->Energy < kind.EnergyCost)
            continue;
        if (!kind.AreaEffectDispenser) {
            if (Teleport(ability, *foe))
                return true;
            continue;
        }
        // Whatever isn't exactly a debuff is meant for friends. If none stands within 4 of the
        // foe, ally is null and the next ability is tried.
        const bool harms = kind.AreaEffectDispenser->StatusEffect.Tags == StatusEffectTags::Debuff;
        if (const UnitAgent* target = harms ? foe : ally)
            return Cast(ability, target->Position);
    }
    return false;
}

// Drops a waiting group on foes near its Gorvald, and calls slugs home who are too few.
bool CasualPlayer::Teleport(const GorvaldAbility& ability, const UnitAgent& foe)
{
    const ISimGorvaldAbilityInstanceData& kind = *ability.AbilityData;
    const FixedVector2 place = foe.Position;
    if (!Bases().IsPositionInAllowedCastZone(place, *Player, kind.AttackRange))
        return false;
    if (std::holds_alternative<AA_RemoteSpawnDI>(kind.Action))
        return Player->SlugPen.CountSlugs() >= _style.GroupSize && Cast(ability, place);
    const auto countOf = [&](FactionSpecifier side) {
        int count = 0;
        for ([[maybe_unused]] const UnitAgent& slug : Units().GetAllUnitsWithin(Circle(place, 3), side))
            ++count;
        return count;
    };
    const int ours = countOf(Ours());
    // Two against three are called home, three against three fight on, and a single slug is left
    // where it is.
    return ours >= 2 && ours < countOf(Foes()) && Cast(ability, place);
}
