#include "sim/kinds/SlugAbilityDI.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/weapons/Arsenal.h"

using namespace QvSim;

TEST(Kinds, AnAbsentTargetingMeansNobodyAndAnEmptyOneEnemySlugs)
{
    const StatusEffectGroup none;
    const auto read = [&](const char* json) {
        return SlugAbilityDI(*FromJson<Data::UnitAbilityData>("UnitAbilityData", json), 1, none);
    };
    const SlugAbilityDI bare = read("{}");
    EXPECT_EQ(bare.Targets.Subjects, SubjectFilterFlags{});
    EXPECT_EQ(bare.Targets.Factions, FactionFilterFlags{});
    EXPECT_FALSE(bare.ActivationTargets || bare.Projectile);
    const SlugAbilityDI usual = read(R"({"Targets": {}, "ActivationTargets": {}, "Projectile": {"AreaImpact": {}}})");
    EXPECT_EQ(usual.Targets.Subjects, SubjectFilterFlags::Agents);
    EXPECT_EQ(usual.ActivationTargets->Factions, FactionFilterFlags::Enemies);
    EXPECT_EQ(usual.Projectile->AreaImpactEffect->Radius, 2);
}

TEST(Kinds, EffectsAreFoundByTheirIdAndGrowWithTheLevel)
{
    StatusEffectGroup library;
    library.Add("slow", FromJson<Data::StatusEffectData>("StatusEffectData", R"({"ResId": "slow", "Elements": [
        {"Element_type": "ElementStatModData",
         "Element": {"SValue": [{"ELevel": 1, "Value": 0.5}, {"ELevel": 3, "Value": 1.5}]}},
        {"Element_type": "ElementStatModData", "Element": {"Function": "Add", "Value": -1.5}},
        {"Element_type": "ElementStatModData", "Element": {}}]})"));
    const auto read = [&](const char* json) {
        return ProjectileDI(*FromJson<Data::ProjectileDeliveryData>("ProjectileDeliveryData", json), 2, library);
    };
    const ProjectileDI known = read(R"({"EntityImpact": {"EffectId": "slow"}})");
    const auto& elements = known.EntityImpactEffect->StatusEffect->Elements;
    ASSERT_EQ(elements.size(), 3u);
    const auto value = [&](std::size_t i) { return std::get<StatModElementDI>(elements[i].Effect); };
    EXPECT_EQ(value(0).FixValue, 1);
    EXPECT_EQ(value(1).FixValue, Fixed(-1.5));
    EXPECT_EQ(value(1).IntValue, -1);
    EXPECT_EQ(value(2).FixValue, 1);

    const ProjectileDI unknown =
        read(R"({"EntityImpact": {"EffectId": "fast"}, "Dispenser": {"Targets": {}, "EffectId": "fast"}})");
    EXPECT_FALSE(unknown.EntityImpactEffect->StatusEffect);
    EXPECT_FALSE(unknown.Dispenser);
}

TEST(Kinds, UpgradesKeepTheirOrderAndCountTheirRanks)
{
    const auto record = FromJson<Data::UnitAgentData>("UnitAgentData", R"({"TowerData": {}, "Stats": [], "Upgrades": [
        {"Cost": 4, "Elements": [
            {"Element_type": "UnitUpgradeElementTrainTimeData", "Element": {"TimeMult": 0.5}},
            {},
            {"Element_type": "UnitUpgradeElementStatData", "Element": {"Stat": "Health", "Value": 0.1}}]},
        {"Cost": 6, "Elements": [
            {"Element_type": "UnitUpgradeElementTrainAmountData", "Element": {"Amount": 3}}]}]})");
    const SlugAgentUpgradesDI upgrades(*record);
    ASSERT_EQ(upgrades.Levels.size(), 2u);
    EXPECT_EQ(upgrades.Levels[1].Rank, 2);
    EXPECT_EQ(upgrades.Levels[1].Cost, 6);
    const auto& elements = upgrades.Levels[0].Elements;
    ASSERT_EQ(elements.size(), 2u) << "what is of no known kind is left out";
    EXPECT_EQ(std::get<SlugUpgradeElementTrainTimeDI>(elements[0]).TimeMult, Fixed(0.5));
    EXPECT_EQ(std::get<SlugUpgradeElementStatDI>(elements[1]).FixValue.Raw(), 6554);
}

TEST(Kinds, AGorvaldHasOneAbilitySetForALevel)
{
    const auto read = [](const char* pool) {
        return GorvaldAbilityPool(
            *FromJson<Data::GorvaldData>("GorvaldData", std::string(R"({"Stats": [], "AbilityPool": )") + pool + '}'));
    };
    const GorvaldAbilityPool pool =
        read(R"([{"MinRequiredLevel": 1}, {"MinRequiredLevel": 5, "Abilities": [{"Id": "burn", "Chance": 2}]}])");
    EXPECT_EQ(pool.TryGetSet(5)->Abilities.at(0).AbilityId, "burn");
    EXPECT_THROW(read(R"([{"MinRequiredLevel": 5}, {"MinRequiredLevel": 5}])"), Data::BadRecord);
}

TEST(Kinds, AWorkerWithoutHealthPointsHasOne)
{
    const auto read = [](const char* json) {
        return WorkerAgentDI(*FromJson<Data::WorkerAgentData>("WorkerAgentData", json), 3);
    };
    EXPECT_EQ(read("{}").Health, 1);
    EXPECT_EQ(read("{}").GatherAmount, 3);
    EXPECT_EQ(read(R"({"SHealth": [{"Level": 1, "Value": 100}, {"Level": 5, "Value": 300}]})").Health, 200);
}
