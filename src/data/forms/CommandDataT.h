/*
 * Describes orders as plain structs, each tied to its schema type by `Table` and opened to generic
 * code by `Fields`. The payloads are alternatives of `CommandContentDataUnion`, and
 * `ScheduledCommandDataT` wraps one of them with the player and the time. Orders that need a
 * destination hold a second union, which is either a position or an entity. Ids and optional texts
 * aren't checked here, so whoever carries out an order must cope with absent ones.
 */
#pragma once
#include "data/forms/ObjectForm.h"
#include "schema/commands_generated.h"

// A player's orders as records. Entities go by their ids in the battle, kinds by the resource ids of the loadout.
namespace Data
{
struct RawPositionDataT {
    using Table = RawPositionData;
    // The raw whole number carries a Fixed coordinate exactly, with no rounding through floating
    // point. It mustn't be read as a count of whole units.
    std::int32_t RawX = 0; // in steps of Fixed
    std::int32_t RawZ = 0;
    static auto Fields(auto& form) { return std::tie(form.RawX, form.RawZ); }
};

struct EntityRefWrapperDataT {
    using Table = EntityRefWrapperData;
    // The default 0 is an ordinary value to this struct; nothing here marks it as no entity.
    std::uint64_t Id = 0;
    static auto Fields(auto& form) { return std::tie(form.Id); }
};

using WaypointTargetDataUnion = OneOf<WaypointTargetData, RawPositionDataT, EntityRefWrapperDataT>;

struct CommandBuildSlugTowerDataT {
    using Table = CommandBuildSlugTowerData;
    std::uint64_t SlotId = 0;
    // Names the kind to build by its resource id, while `SlotId` names one particular entity in
    // the battle.
    std::optional<std::string> SlugRefId;
    static auto Fields(auto& form) { return std::tie(form.SlotId, form.SlugRefId); }
};

struct CommandBuildDefenseTowerDataT {
    using Table = CommandBuildDefenseTowerData;
    std::uint64_t SlotId = 0;
    std::optional<std::string> TowerRefId;
    static auto Fields(auto& form) { return std::tie(form.SlotId, form.TowerRefId); }
};

struct CommandBuildWorkerDataT {
    using Table = CommandBuildWorkerData;
    std::uint64_t PatchId = 0;
    static auto Fields(auto& form) { return std::tie(form.PatchId); }
};

struct CommandBuildExtractorDataT {
    using Table = CommandBuildExtractorData;
    std::uint64_t GeyserId = 0;
    static auto Fields(auto& form) { return std::tie(form.GeyserId); }
};

// An order that names a tower and nothing else.
template <class Record>
struct CommandToTowerDataT {
    using Table = Record;
    // The aliases below differ only in `Table`, yet each is a type of its own, which lets the
    // union of commands hold them as separate alternatives. Within this template, `Record` means
    // the schema type and hides the `Record` of data/Record.h.
    std::uint64_t TowerId = 0;
    static auto Fields(auto& form) { return std::tie(form.TowerId); }
};
using CommandUpgradeSlugDataT = CommandToTowerDataT<CommandUpgradeSlugData>;
using CommandSellSlugTowerDataT = CommandToTowerDataT<CommandSellSlugTowerData>;
using CommandSellDefenseTowerDataT = CommandToTowerDataT<CommandSellDefenseTowerData>;
using CommandQueueSlugToTrainDataT = CommandToTowerDataT<CommandQueueSlugToTrainData>;
using CommandUpgradeDefenseTowerDataT = CommandToTowerDataT<CommandUpgradeDefenseTowerData>;

struct CommandSpawnSlugGroupDataT {
    using Table = CommandSpawnSlugGroupData;
    // Either a point or an entity, so code that reads it has to handle both.
    WaypointTargetDataUnion Target;
    static auto Fields(auto& form) { return std::tie(form.Target); }
};

struct CommandSpawnSpecialSlugDataT {
    using Table = CommandSpawnSpecialSlugData;
    std::optional<std::string> SlugRefId;
    WaypointTargetDataUnion Target;
    static auto Fields(auto& form) { return std::tie(form.SlugRefId, form.Target); }
};

struct CommandUseGorvaldAbilityDataT {
    using Table = CommandUseGorvaldAbilityData;
    std::optional<std::string> AbilityRefId;
    // Optional, so an order without a position differs from one aimed at the point 0, 0.
    std::optional<RawPositionDataT> Pos;
    static auto Fields(auto& form) { return std::tie(form.AbilityRefId, form.Pos); }
};

struct CommandSpawnGorvaldDataT {
    using Table = CommandSpawnGorvaldData;
    std::optional<std::string> GorvaldRefId;
    static auto Fields(auto& form) { return std::tie(form.GorvaldRefId); }
};

using CommandContentDataUnion =
    OneOf<CommandContentData, CommandBuildSlugTowerDataT, CommandBuildDefenseTowerDataT, CommandBuildWorkerDataT,
          CommandBuildExtractorDataT, CommandUpgradeSlugDataT, CommandSellSlugTowerDataT, CommandSellDefenseTowerDataT,
          CommandQueueSlugToTrainDataT, CommandSpawnSlugGroupDataT, CommandSpawnSpecialSlugDataT,
          CommandUseGorvaldAbilityDataT, CommandUpgradeDefenseTowerDataT, CommandSpawnGorvaldDataT>;

struct ScheduledCommandDataT {
    using Table = ScheduledCommandData;
    std::int32_t PlayerNumber = 0;
    // A new kind of order must also be listed in `CommandContentDataUnion` before it can be held
    // here.
    CommandContentDataUnion Command;
    // 64 bits wide, so it mustn't be narrowed to the 32 bits of `PlayerNumber`.
    std::int64_t ScheduledTick = 0; // the frame in which it takes effect
    // The union is tied as one member, so code that goes through the fields meets the whole order
    // as a single entry.
    static auto Fields(auto& form) { return std::tie(form.PlayerNumber, form.Command, form.ScheduledTick); }
};
} // namespace Data
