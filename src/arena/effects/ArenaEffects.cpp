/*
 * Fills the effect tables from record files during Inject and looks effects up by name afterwards.
 * Read loads the records of a folder, and the type of record picks the MakeEffect that turns each
 * into a table entry.
 */
#include "arena/effects/ArenaEffects.h"

#include "data/Record.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "schema/effects_generated.h"

namespace
{
Effect MakeEffect(const Data::EffectData& record, const ArenaBursts& bursts)
{
    return Effect(record.Parts(), Color::Hex(record.Color()), bursts);
}

ProjectileEffects MakeEffect(const Data::ProjectileEffectsData& record, const ArenaBursts& bursts)
{
    // The three parts of a projectile take white as their effect colour, unlike the other records,
    // which bring one.
    const auto make = [&bursts](const Effect::PartList* parts) { return Effect(parts, Colors::White, bursts); };
    return {record.Size(),         record.Arc(),          record.Spin(),
            make(record.OnFire()), make(record.Flight()), make(record.OnImpact())};
}
} // namespace

// Defined here and not in the header, which suffices because Inject below makes the instances it
// needs; a call from another source file would not link.
template <class T>
template <class Record>
void EffectTable<T>::Read(const char* folder, Container& services)
{
    auto& assets = services.Get<Assets>();
    for (const Catalogue::Entry* entry : assets.Locations(folder, Catalogue::Kind::Record)) {
        const auto record = Data::Load<Record>(*assets.Get<std::string>(entry->Address), entry->File);
        // If a name comes twice, emplace keeps the first entry.
        _effects.emplace(entry->Name(), MakeEffect(*record, services.Get<ArenaBursts>()));
    }
}

void ArenaEffects::Inject(Container& services)
{
    AreaEffects.Read<Data::EffectData>("AreaEffects", services);
    GorvaldAbilityEffects.Read<Data::EffectData>("GorvaldAbilityEffects", services);
    SlugEffects.Read<Data::EffectData>("SlugEffects", services);
    BuildingEffects.Read<Data::EffectData>("BuildingEffects", services);
    ProjectileEffects.Read<Data::ProjectileEffectsData>("ProjectileEffects", services);
}

const ProjectileEffects& ArenaEffects::OfProjectile(std::string_view id) const
{
    // The leading colons name the type, which the member table of the same name hides inside the
    // class.
    const ::ProjectileEffects* known = ProjectileEffects.TryGet(id);
    // The default is followed without a check, so its record has to be among those read.
    return known ? *known : *ProjectileEffects.TryGet("default_projectile");
}
