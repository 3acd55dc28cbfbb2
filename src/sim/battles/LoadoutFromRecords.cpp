/*
 * Turns the ids and levels that a player of a battle file lists into the kinds that the simulation
 * plays with. AddAll does this for whole lists: Find looks up the record, ReadRecord fills a new
 * kind from it, and the loadout takes it over. Gorvald and worker are looked up singly and may be
 * missing. An id without a record throws from Find and ends the whole call, so no half-filled
 * loadout gets out.
 */
#include "sim/battles/LoadoutFromRecords.h"

#include "base/Text.h"
#include "sim/kinds/KindsFromRecords.h"
#include "sim/kinds/WorkerAgentDI.h"

#include <stdexcept>

namespace QvSim
{

namespace
{
template <class Record>
Data::Record<Record> Find(const Data::DataGroup<Record>& group, const std::string& id)
{
    Data::Record<Record> record = group.TryGet(id);
    if (!record)
        throw std::runtime_error(Format("A loadout names '{0}', but there is no such record", id));
    return record;
}

template <class Kind, class Group>
void AddAll(DataInstanceLoadout<Kind>& kinds, const std::vector<BattleItem>& items, const Group& group,
            const StatusEffectGroup& effects)
{
    for (const BattleItem& item : items) {
        auto kind = std::make_shared<Kind>();
        // For buildings ReadRecord takes the record handle itself, for the other kinds what it
        // points to. The temporary handle lives until the statement ends, so the reference holds
        // throughout the call.
        if constexpr (std::same_as<Kind, ISimBuildingInstanceData>)
            ReadRecord(*kind, Find(group, item.Id), item.Level, effects);
        else
            ReadRecord(*kind, *Find(group, item.Id), item.Level, effects);
        kinds.Add(std::move(kind));
    }
}
} // namespace

SimPlayerLoadout LoadoutFromRecords(const BattlePlayer& player, const Data::QvDataLibrary& library)
{
    if (!player.Loadout.empty() || !player.HasPlainItems())
        throw std::runtime_error(Format("Only whoever knows items can make those of player {0}", player.Number));
    SimPlayerLoadout loadout;
    const StatusEffectGroup& effects = library.StatusEffects;
    AddAll(loadout.Slugs, player.Slugs, library.SlugAgents, effects);
    AddAll(loadout.SpecialSlugs, player.SpecialSlugs, library.SlugAgents, effects);
    AddAll(loadout.Buildings, player.Buildings, library.DefenseTowers, effects);
    AddAll(loadout.Abilities, player.Abilities, library.GorvaldAbilities, effects);
    // An empty id means that the player brings none. The pointer then stays unset, and
    // SimCommand_SpawnGorvald is refused for him.
    if (!player.Gorvald.Id.empty()) {
        auto kind = std::make_shared<ISimGorvaldInstanceData>();
        ReadRecord(*kind, *Find(library.Gorvalds, player.Gorvald.Id), player.Gorvald.Level);
        loadout.Gorvald = std::move(kind);
    }
    if (!player.Worker.Id.empty())
        loadout.WorkerData =
            std::make_shared<WorkerAgentDI>(*Find(library.WorkerAgents, player.Worker.Id), player.Worker.Level);
    return loadout;
}

} // namespace QvSim
