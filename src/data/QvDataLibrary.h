#pragma once

#include "data/DataGroup.h"
#include "data/DesignRecords.h"
#include "data/items/AffixTable.h"
#include "data/items/ItemDropTable.h"

namespace Data
{
// All design records and item tables. The loader fills it at start-up, and nobody changes it later.
struct QvDataLibrary {
    // Keyed by the record's `ResId`.
    DataGroup<UnitAgentData> SlugAgents;
    DataGroup<BuildingData> Buildings;
    DataGroup<WorkerAgentData> WorkerAgents;
    DataGroup<StatusEffectData> StatusEffects;
    DataGroup<GorvaldAbilityData> GorvaldAbilities;
    DataGroup<GorvaldData> Gorvalds;

    // Keyed by the name of the record's file.
    DataGroup<DefenseTowerData> DefenseTowers;
    DataGroup<LevelSetupData> Levels;
    DataGroup<WorldZoneData> WorldZones;
    DataGroup<WorldCavernData> WorldCaverns;
    DataGroup<RealmData> Realms;
    DataGroup<IslandData> Islands;
    DataGroup<LoadoutRecipeData> LoadoutRecipes;
    DataGroup<AiRecipeData> AiRecipes;

    ::AffixTable AffixTable;
    std::map<std::string, ItemDropTable, std::less<>> ItemDropTables; // by the name of the file
};
} // namespace Data
