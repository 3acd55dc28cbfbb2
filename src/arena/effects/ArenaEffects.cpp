#include "arena/effects/ArenaEffects.h"

#include "data/Record.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "schema/effects_generated.h"

const ProjectileEffects& ArenaEffects::OfProjectile(std::string_view id) const
{
    const ::ProjectileEffects* known = ProjectileEffects.TryGet(id);
    return known ? *known : *ProjectileEffects.TryGet("default_projectile");
}

void ArenaEffects::Inject(Container& services)
{
    const auto& bursts = services.Get<ArenaBursts>();
    const auto make = [&bursts]<class Record>(const Record& record) {
        if constexpr (std::same_as<Record, Data::EffectData>)
            return Effect(record.Parts(), Color::Hex(record.Color()), bursts);
        else
            return ::ProjectileEffects{record.Size(),
                                       record.Arc(),
                                       record.Spin(),
                                       Effect(record.OnFire(), Colors::White, bursts),
                                       Effect(record.Flight(), Colors::White, bursts),
                                       Effect(record.OnImpact(), Colors::White, bursts)};
    };
    auto& assets = services.Get<Assets>();
    const auto read = [&]<class Record>(std::type_identity<Record>, const char* label, auto& table) {
        for (const Catalogue::Entry* entry : assets.Locations(label, Catalogue::Kind::Record))
            table._effects.emplace(entry->Address.substr(entry->Address.rfind('/') + 1),
                                   make(*Data::Load<Record>(*assets.Get<std::string>(entry->Address), entry->File)));
    };
    constexpr std::type_identity<Data::EffectData> effects;
    read(effects, "AreaEffects", AreaEffects);
    read(effects, "GorvaldAbilityEffects", GorvaldAbilityEffects);
    read(effects, "SlugEffects", SlugEffects);
    read(effects, "BuildingEffects", BuildingEffects);
    read(std::type_identity<Data::ProjectileEffectsData>(), "ProjectileEffects", ProjectileEffects);
}
