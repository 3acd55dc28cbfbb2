/*
 * Gathers one dictionary per kind of entity and leaves them public, so that callers spawn, find
 * and destroy views on them directly. What does not fit that pattern has its own method: finding a
 * nexus by team, and making areas and navigation lines. The private makers serve the dictionaries'
 * spawn functions and share the services that Inject fetches.
 */
#pragma once
#include "arena/battle/ArenaObjectDict.h"
#include "arena/views/ArenaAreaEffect.h"
#include "arena/views/ArenaDefenseTower.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaNexus.h"
#include "arena/views/ArenaProjectile.h"
#include "arena/views/ArenaResourceExtractor.h"
#include "arena/views/ArenaResourceGeyser.h"
#include "arena/views/ArenaResourcePatch.h"
#include "arena/views/ArenaSlug.h"
#include "arena/views/ArenaTowerSlot.h"
#include "arena/views/ArenaUnitTower.h"
#include "arena/views/ArenaWorker.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/GorvaldArea.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitTower.h"
#include "sim/entities/WorkerAgent.h"

#include <map>

class ArenaEffects;
class ArenaGorvaldArea;
namespace QvSim::Nav
{
class NavPath;
}

// Everything of the battle that can be seen: one view for each entity, made and ended here, found by the entity's id.
class ArenaObjectManager final : public Component
{
public:
    ArenaObjectManager();
    void Inject(Container& services) override;

    ArenaObjectDict<QvSim::Nexus, ArenaNexus> Nexii; // a fallen one's view stays: the battle's end plays its fall
    ArenaObjectDict<QvSim::UnitAgent, ArenaSlug> Slugs;
    ArenaObjectDict<QvSim::WorkerAgent, ArenaWorker> Workers;
    // Both kinds of tower look up their slot here when they are spawned, so the slots must be
    // entered before them.
    ArenaObjectDict<QvSim::TowerSlot, ArenaTowerSlot> TowerSlots;
    ArenaObjectDict<QvSim::UnitTower, ArenaUnitTower> SlugTowers;
    ArenaObjectDict<QvSim::DefenseTower, ArenaDefenseTower> DefenseTowers;
    ArenaObjectDict<QvSim::ResourcePatch, ArenaResourcePatch> ResourcePatches;
    // An extractor's view is built on its geyser's, found here by the extractor's spawn function.
    ArenaObjectDict<QvSim::ResourceGeyser, ArenaResourceGeyser> Geysers;
    ArenaObjectDict<QvSim::ResourceExtractor, ArenaResourceExtractor> Extractors;
    ArenaObjectDict<QvSim::SimpleProjectile, ArenaProjectile> Projectiles;
    ArenaObjectDict<QvSim::EffectDispenser, ArenaAreaEffect> AreaEffects;
    ArenaObjectDict<QvSim::Gorvald, ArenaGorvald> Gorvalds;

    // Plain pointers, unlike the handles in the dictionaries: an entry does not turn null if its
    // view ends.
    std::map<const QvSim::GorvaldArea*, ArenaGorvaldArea*> GorvaldAreas; // stay as long as the battle

    // Null if no nexus view belongs to that team. It searches Nexii, so a nexus already taken out
    // of there is not found, even though its view remains.
    ArenaNexus* TryGetNexusForTeam(QvSim::TeamNumber team) const;
    void SpawnGorvaldArea(const QvSim::GorvaldArea& area);
    void SpawnNavLine(const QvSim::Nav::NavPath& path, bool isAIDebug);

private:
    ArenaSlug* MakeSlug(const QvSim::UnitAgent& unit);
    ArenaWorker* MakeWorker(const QvSim::WorkerAgent& worker);
    ArenaAreaEffect* MakeAreaEffect(const QvSim::EffectDispenser& dispenser);
    ArenaProjectile* MakeProjectile(const QvSim::SimpleProjectile& projectile);
    // Defined in the source file, which is enough because it is private and used only there.
    template <class View, class... Given>
    View* Make(const Template& from, const Given&... given);

    // These three are null until Inject has run, and the spawn functions use them without a check.
    Container* _services = nullptr;
    const ArenaEffects* _effects = nullptr;
    QvSim::SimWorld* _world = nullptr;
};
