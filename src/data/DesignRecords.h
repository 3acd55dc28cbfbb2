#pragma once

// The design records and their library by name, for headers that only hand them on. Whoever reads one includes
// "schema/design_generated.h", which takes the compiler longer than most files of ours.
namespace Data
{
struct QvDataLibrary;

struct AA_DespawnData;
struct AA_RemoteSpawnData;
struct AIScriptableTask;
struct AIStrategyData;
struct AiRecipeData;
struct AreaImpactEffectData;
struct BuildingData;
struct DamageData;
struct DamageMultiplyData;
struct DefenseTowerAbilityData;
struct DefenseTowerData;
struct EffectDispenserData;
struct ElementStatModData;
struct EntityImpactEffectData;
struct GorvaldAbilityData;
struct GorvaldData;
struct IslandData;
struct LevelSetupData;
struct LoadoutRecipeData;
struct ProjectileDeliveryData;
struct RealmData;
struct StatDamageData;
struct StatusEffectData;
struct TargetingData;
struct UnitAbilityData;
struct UnitAgentData;
struct WorkerAgentData;
struct WorldCavernData;
struct WorldZoneData;
} // namespace Data
