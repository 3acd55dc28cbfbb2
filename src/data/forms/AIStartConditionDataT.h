/*
 * Holds a computer opponent's starting state as plain structs that can be filled in and changed.
 * Each struct names its schema type as `Table` and exposes its members through `Fields` as a tuple
 * of references, so generic code can go through them without knowing the struct.
 */
#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/design_generated.h"

namespace Data
{
struct BuiltTowerDataT {
    using Table = BuiltTowerData;
    std::optional<std::string> SlugId;
    std::int32_t NumUpgrades = 0;
    static auto Fields(auto& form) { return std::tie(form.SlugId, form.NumUpgrades); }
};

struct BuiltDefenseTowerDataT {
    using Table = BuiltDefenseTowerData;
    std::optional<std::string> ResId;
    static auto Fields(auto& form) { return std::tie(form.ResId); }
};

struct CapturedResourceDataT {
    using Table = CapturedResourceData;
    std::int32_t Workers = 0;
    static auto Fields(auto& form) { return std::tie(form.Workers); }
};

// What a computer opponent has when a battle begins.
struct AIStartConditionDataT {
    using Table = AIStartConditionData;
    // May be absent as well as empty, a difference that `Each` and `Len` don't show when reading a
    // record.
    std::optional<std::vector<BuiltTowerDataT>> Towers;
    std::optional<std::vector<BuiltDefenseTowerDataT>> DefenseTowers;
    std::int32_t Energy = 0;
    std::optional<std::vector<CapturedResourceDataT>> Resources;
    // A new member has to be added here too, or code that goes by `Fields` passes it over.
    static auto Fields(auto& form) { return std::tie(form.Towers, form.DefenseTowers, form.Energy, form.Resources); }
};
} // namespace Data
