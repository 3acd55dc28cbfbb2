#include "sim/kinds/KindsFromRecords.h"

#include "base/Log.h"
#include "base/Text.h"
#include "data/DataInterp.h"
#include "schema/design_generated.h"

#include <stdexcept>

namespace QvSim
{

namespace
{
// Where a level stands in a list of stats that grow with it: on one entry, or between two.
template <class Stats>
struct StatsAtLevel {
    const Stats* Lower;
    const Stats* Upper;
    Fixed Share; // of the way from the lower to the upper

    int Whole(std::int32_t (Stats::*field)() const) const
    {
        return (Fixed((Lower->*field)()) * (1 - Share) + Fixed((Upper->*field)()) * Share).ToInt();
    }
    Fixed Fraction(float (Stats::*field)() const) const
    {
        return Lerp(Fixed((Lower->*field)()), Fixed((Upper->*field)()), Share);
    }
    // The same in exact numbers, but rounded twice.
    Fixed WeightedFraction(float (Stats::*field)() const) const
    {
        return Fixed((Lower->*field)()) * (1 - Share) + Fixed((Upper->*field)()) * Share;
    }
    Damage Resistance() const { return Lerp(Damage(Lower->Resistance()), Damage(Upper->Resistance()), Share); }
};

template <class Stats>
StatsAtLevel<Stats> FindStats(const flatbuffers::Vector<flatbuffers::Offset<Stats>>* list, int level,
                              std::string_view kind, std::string_view resourceId)
{
    const Stats* lower = nullptr;
    for (const Stats* upper : Data::Each(list)) {
        if (upper->Level() >= level)
            return lower ? StatsAtLevel<Stats>{lower, upper,
                                               Fixed(level - lower->Level()) / Fixed(upper->Level() - lower->Level())}
                         : StatsAtLevel<Stats>{upper, upper, 0};
        lower = upper;
    }
    if (!lower)
        throw std::runtime_error(Format("{0} {1} has no stats!", kind, resourceId));
    return {lower, lower, 0};
}

AbilityAction ReadAction(const Data::GorvaldAbilityData& record)
{
    if (const Data::AA_DespawnData* despawn = record.Action_as_AA_DespawnData())
        return AA_DespawnDI(*despawn);
    if (const Data::AA_RemoteSpawnData* remoteSpawn = record.Action_as_AA_RemoteSpawnData())
        return AA_RemoteSpawnDI(*remoteSpawn);
    if (record.Action_type() != Data::AbilityActionData::NONE)
        Log::Error(Format("Unhandled ability action type: {0}", static_cast<int>(record.Action_type())));
    return {};
}

std::optional<Fixed> RadiusOf(const AbilityAction& action)
{
    if (const auto* despawn = std::get_if<AA_DespawnDI>(&action))
        return despawn->Radius;
    return std::holds_alternative<AA_RemoteSpawnDI>(action) ? std::optional(AA_RemoteSpawnDI::Radius) : std::nullopt;
}
} // namespace

void ReadRecord(ISimSlugInstanceData& kind, const Data::UnitAgentData& record, int level,
                const StatusEffectGroup& effects)
{
    kind.ResourceId = Data::Text(record.ResId());
    kind.Archetype = record.Archetype();
    kind.SLevel = level;
    kind.CollisionRadius = Fixed(record.CollisionRadius());
    kind.SizeScale = Fixed(record.SizeScale());

    const Data::UnitTowerData& tower = *record.TowerData();
    kind.TowerBuildCost = tower.TowerCost();
    kind.TowerBuildTimeSeconds = Fixed(tower.TowerBuildTime());
    kind.TowerMaxHealth = Data::DataInterp::LinearInt(level, 1, tower.STowerHealth());

    kind.SlugSpawnCost = record.UnitCost();
    kind.BuildTime = Fixed(record.BuildTime());
    kind.BuildAmount = record.BuildAmount();
    kind.MaxTrained = record.MaxTrained();

    using Stats = Data::UnitStatsData;
    const auto stats = FindStats(record.Stats(), level, "unit", kind.ResourceId);
    kind.SelfStats.MaxHealth.SetBaseValue(stats.Whole(&Stats::Health));
    kind.SelfStats.Defense.SetBaseValue(stats.Whole(&Stats::Defense));
    kind.SelfStats.MoveSpeed.SetBaseValue(stats.Fraction(&Stats::MoveSpeed));
    kind.SelfStats.Attack.SetBaseValue(stats.Whole(&Stats::Attack));
    kind.SelfStats.AttackRange.SetBaseValue(stats.Fraction(&Stats::Range) + kind.CollisionRadius);
    kind.SelfStats.CooldownSeconds.SetBaseValue(stats.Fraction(&Stats::CooldownSeconds));
    kind.SelfStats.GlobalCooldownSeconds.SetBaseValue(stats.Fraction(&Stats::GlobalCooldownSeconds));
    kind.SelfStats.Resistances.SetBaseValue(stats.Resistance().ConvertResistanceToDamageMultiplier());
    kind.LinkedStats.ResetToDistilled(kind.SelfStats);

    kind.Abilities.clear();
    for (const Data::UnitAbilityData* ability : Data::Each(record.Abilities()))
        kind.Abilities.emplace_back(*ability, level, effects);
    kind.Upgrades = SlugAgentUpgradesDI(record);
}

void ReadRecord(ISimBuildingInstanceData& kind, const Data::Record<Data::DefenseTowerData>& record, int level,
                const StatusEffectGroup& effects)
{
    kind.ResourceId = Data::Text(record->ResId());
    kind.CollisionRadius = Fixed::Ratio(1, 2);
    kind.TowerBuildTimeSeconds = Fixed(record->TowerBuildTime());
    kind.Descrip = Data::Text(record->Descrip());
    kind.BLevel = level;
    kind.EnergyCost = record->TowerCost();
    kind.DefenseTowerData = record;

    using Stats = Data::DefenseTowerStatsData;
    const auto stats = FindStats(record->Stats(), level, "Defense Tower", kind.ResourceId);
    kind.SelfStats.MaxHealth.SetBaseValue(stats.Whole(&Stats::Health));
    kind.SelfStats.Defense.SetBaseValue(stats.Whole(&Stats::Defense));
    kind.SelfStats.Attack.SetBaseValue(stats.Whole(&Stats::Attack));
    kind.SelfStats.AttackRange.SetBaseValue(stats.Fraction(&Stats::Range));
    kind.SelfStats.CooldownSeconds.SetBaseValue(stats.Fraction(&Stats::CooldownSeconds));
    kind.LinkedStats.ResetToDistilled(kind.SelfStats);

    kind.Abilities.clear();
    for (const Data::DefenseTowerAbilityData* ability : Data::Each(record->Abilities()))
        kind.Abilities.emplace_back(*ability, level, effects);
    kind.Upgrades = DefenseTowerUpgradesDI(*record);
}

void ReadRecord(ISimGorvaldInstanceData& kind, const Data::GorvaldData& record, int level)
{
    kind.ResourceId = Data::Text(record.ResId());
    kind.Level = level;
    kind.Descrip = Data::Text(record.Descrip());
    kind.CollisionRadius = Fixed::Ratio(1, 2);
    kind.Slots.assign(std::max(record.Slots(), 0), {});
    kind.AbilityPool = GorvaldAbilityPool(record);

    using Stats = Data::GorvaldStatsData;
    const auto stats = FindStats(record.Stats(), level, "Gorvald", kind.ResourceId);
    kind.SelfStats.MaxHealth.SetBaseValue(stats.Whole(&Stats::MaxHealth));
    kind.SelfStats.MoveCooldownSeconds.SetBaseValue(stats.WeightedFraction(&Stats::MoveCooldownSeconds));
    kind.SelfStats.MoveDurationSeconds.SetBaseValue(stats.WeightedFraction(&Stats::MoveDurationSeconds));
    kind.SelfStats.Offense.SetBaseValue(stats.Whole(&Stats::Offense));
    kind.SelfStats.Support.SetBaseValue(stats.Whole(&Stats::Support));
    kind.SelfStats.Recovery.SetBaseValue(stats.Whole(&Stats::Recovery));
    kind.SelfStats.Utility.SetBaseValue(stats.Whole(&Stats::Utility));
    kind.LinkedStats.ResetToDistilled(kind.SelfStats);
}

void ReadRecord(ISimGorvaldAbilityInstanceData& kind, const Data::GorvaldAbilityData& record, int level,
                const StatusEffectGroup& effects)
{
    kind.ResourceId = Data::Text(record.ResId());
    kind.SlotFlags = record.SlotFlags();
    kind.ALevel = level;
    kind.EnergyCost = record.Cost();
    kind.Placement = record.Placement();
    kind.Descrip = Data::Text(record.Descrip());
    kind.AttackRange = Fixed(record.AttackRange());
    kind.SelfStats.CooldownSeconds.SetBaseValue(record.CooldownSeconds());
    kind.LinkedStats.ResetToDistilled(kind.SelfStats);

    kind.AreaEffectDispenser.reset();
    if (const Data::EffectDispenserData* dispenser = record.Dispenser()) {
        kind.AreaEffectDispenser = AreaEffectDispenserDI::TryCreate(*dispenser, level, effects);
        if (!kind.AreaEffectDispenser)
            Log::Error("Could not create Area Effect Dispenser for Gorvald Ability: " + kind.ResourceId);
    }
    kind.Action = ReadAction(record);
    kind.ConfinedToAllowedCastZones = kind.AttackRange > 0 || kind.Action.index() != 0;
    kind.PlacementRadius = kind.AreaEffectDispenser ? kind.AreaEffectDispenser->Radius : RadiusOf(kind.Action);
}

} // namespace QvSim
