#include "CasualPlayer.h"

#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"

using namespace QvSim;

void CasualPlayer::Initialize(SimWorld& world, SimPlayer& player)
{
    _world = &world;
    _player = &player;
}

void CasualPlayer::Update(Fixed deltaSeconds)
{
    _clock += deltaSeconds;
    if (_clock < _nextOrderAt)
        return;
    _nextOrderAt = _clock + 5 + Fixed::Ratio(Below(50), 10);
    Act();
}

void CasualPlayer::Act()
{
    if (IsThreatened() && Below(2) == 0 && CastAbility())
        return;
    if (Build() || SendSlugs() || Improve())
        return;
    if (_player->Energy > 25)
        CastAbility();
}

bool CasualPlayer::IsThreatened() const
{
    return _world->Querier->Units.TryGetNearestUnit(Home().Position, FactionSpecifier::EnemiesOf(Team()), Fixed(8));
}

// Slug towers of all kinds in turns, and a defense tower for every three of them.
bool CasualPlayer::Build()
{
    const BaseQuerier& bases = _world->Querier->Bases;
    const TowerSlot* slot = bases.GetFarthestTowerSlot(Home().Position, Team(), {}, false);
    if (!slot)
        return false;
    const int slugTowers = bases.GetNumUnitTowers(FactionSpecifier::AlliesOf(Team()));
    const int defenseTowers = bases.GetNumDefenseTowers(FactionSpecifier::AlliesOf(Team()));
    const auto& buildings = _player->Loadout.Buildings;
    if (slugTowers >= 2 && defenseTowers * 3 < slugTowers + 1 && buildings.Count() > 0) {
        const ISimBuildingInstanceData& kind = buildings[Below(buildings.Count())];
        if (_player->Energy < kind.EnergyCost)
            return false;
        SimCommand_BuildDefenseTower order;
        order.SlotId = slot->Ref.GlobalId;
        order.TowerRefId = kind.ResourceId;
        return Order(order);
    }
    const auto& slugs = _player->Loadout.Slugs;
    const ISimSlugInstanceData& kind = slugs[(_favourite + slugTowers) % slugs.Count()];
    if (_player->Energy < kind.TowerBuildCost)
        return false;
    SimCommand_BuildUnitTower order;
    order.SlotId = slot->Ref.GlobalId;
    order.SlugRefId = kind.ResourceId;
    return Order(order);
}

// To a free geyser or slot on the near half of the map, or against the enemy's nexus. Groups grow as the battle goes
// on.
bool CasualPlayer::SendSlugs()
{
    const int count = _player->SlugPen.CountSlugs();
    const bool isImpatient = IsThreatened() || _clock - _lastSentAt > 45;
    if (count < _groupSize && !(count >= 3 && isImpatient))
        return false;
    const BaseQuerier& bases = _world->Querier->Bases;
    const FixedVector2 target = bases.GetEnemyNexus(Team())->Position;
    const Fixed reach = Distance(Home().Position, target) * Fixed::Ratio(3, 5);
    const auto isFree = [](const ResourceGeyser& geyser) { return !geyser.CapturingOwner; };
    const BaseEntity* prize =
        _world->Querier->Resources.TryGetNearestCapturableResourceGeyser(Home().Position, *_player, reach, isFree);
    if (!prize)
        prize = bases.GetNearestCapturableTowerSlot(Home().Position, Team(), reach, false);
    SimCommand_SpawnUnitGroup order;
    if (prize && Below(3) > 0)
        order.Target = WaypointTargetData(prize->Ref.GlobalId);
    else
        order.Target = WaypointTargetData(RawPositionData{target.X.Raw(), target.Y.Raw()});
    _lastSentAt = _clock;
    _nextOrderAt += 2; // one drag for each kind
    _groupSize = _clock < 120 ? 4 + Below(3) : _clock < 240 ? 6 + Below(5) : 8 + Below(8);
    return Order(order);
}

// Not before three towers stand, if there is room for them.
bool CasualPlayer::Improve()
{
    const BaseQuerier& bases = _world->Querier->Bases;
    const auto ours = FactionSpecifier::AlliesOf(Team());
    const int slugTowers = bases.GetNumUnitTowers(ours);
    if (slugTowers < 2 || (slugTowers < 3 && bases.GetNumTowerSlots(ours, false) > 0))
        return false;
    const Nexus& home = Home();
    const NexusUpgrades::Level* income = home.Upgrades.NextUpgrade();
    if (income && _player->Energy >= income->Cost && (income->Rank < 2 || Below(2) == 0)) {
        SimCommand_UpgradeResourceNexus order;
        order.NexusId = home.Ref.GlobalId;
        return Order(order);
    }
    const UnitTower* cheapest = nullptr;
    for (const UnitTower& tower : bases.GetUnitTowers(_player->PlayerNumber)) {
        const auto* next = tower.Upgrades.NextUpgrade();
        if (next && (!cheapest || next->Cost < cheapest->Upgrades.NextUpgrade()->Cost))
            cheapest = &tower;
    }
    if (!cheapest || _player->Energy < cheapest->Upgrades.NextUpgrade()->Cost)
        return false;
    SimCommand_UpgradeSlug order;
    order.TowerId = cheapest->Ref.GlobalId;
    return Order(order);
}

// Any that is ready, onto the foes nearest to home, or onto friends who fight there. A foe who comes alone is not worth
// it.
bool CasualPlayer::CastAbility()
{
    const UnitAgentQuerier& units = _world->Querier->Units;
    const UnitAgent* foe = units.TryGetNearestUnit(Home().Position, FactionSpecifier::EnemiesOf(Team()));
    if (!foe || !_player->Gorvald ||
        !units.TryGetNearestUnit(foe->Position, FactionSpecifier::EnemiesOf(Team()), Fixed(3), foe))
        return false;
    const UnitAgent* ally = units.TryGetNearestUnit(foe->Position, FactionSpecifier::AlliesOf(Team()), Fixed(4));
    const int first = Below(8);
    const int count = static_cast<int>(_player->Abilities.All.size());
    for (int i = 0; i < count; ++i) {
        const GorvaldAbility& ability = _player->Abilities.All[static_cast<std::size_t>((first + i) % count)];
        const ISimGorvaldAbilityInstanceData& kind = *ability.AbilityData;
        if (!ability.IsCooledDown() || _player->Energy < kind.EnergyCost || !kind.AreaEffectDispenser)
            continue;
        const bool harms = kind.AreaEffectDispenser->StatusEffect.Tags == StatusEffectTags::Debuff;
        const UnitAgent* target = harms ? foe : ally;
        if (!target)
            continue;
        SimCommand_UseGorvaldAbility order;
        order.AbilityRefId = kind.ResourceId;
        order.Pos = {target->Position.X.Raw(), target->Position.Y.Raw()};
        return Order(order);
    }
    return false;
}
