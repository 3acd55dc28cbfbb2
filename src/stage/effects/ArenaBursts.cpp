/*
 * Sets up one particle system for each kind of burst and uses it again for every play. Inject
 * fills _kinds, first in the order of the enum, then with the remaining particle records. A Burst
 * is simply an index into that list, whether it comes from the enum or from Find, so Inject has to
 * run before the others.
 */
#include "stage/effects/ArenaBursts.h"

#include "base/Fields.h"
#include "data/Record.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "schema/effects_generated.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace
{
// Of all bursts that code knows, as their records are called.
template <std::size_t... Bursts>
std::vector<std::string> NamesOf(std::index_sequence<Bursts...>)
{
    // The braces keep the order of the enum, and Emit relies on that. Only the first letter is
    // made small below: Dust becomes dust.
    std::vector<std::string> names{std::string(MemberName<Burst(Bursts)>())...};
    for (std::string& name : names)
        name.front() = static_cast<char>(std::tolower(name.front()));
    return names;
}
} // namespace

void ArenaBursts::Inject(Container& services)
{
    Assets& assets = services.Get<Assets>();
    for (const std::string& name : NamesOf(std::make_index_sequence<std::size_t(Burst::Count)>()))
        Add(name, assets);
    // Records that the enum lacks go behind it, so no index of the enum shifts. The first of them
    // gets 18, the value of Burst::Count, and can be reached through Find only.
    for (const Catalogue::Entry* entry : assets.Locations("Particles", Catalogue::Kind::Record))
        if (std::ranges::find(_kinds, entry->Name(), &Kind::Name) == _kinds.end())
            Add(entry->Name(), assets);
}

void ArenaBursts::Add(const std::string& name, Assets& assets)
{
    const std::string address = "Particles/" + name;
    const auto look = Data::Load<Data::ParticlesData>(*assets.Get<std::string>(address), address);
    ParticleSettings settings;
    if (look->Picture())
        settings.Picture = assets.Get<Picture>(look->Picture()->string_view());
    settings.Seconds = 0;
    settings.Rate = 0;
    settings.Most = 400;
    settings.Speed = look->Speed();
    settings.Lift = look->Lift();
    settings.Gravity = look->Gravity();
    settings.Spin = look->Spin();
    settings.EndSize = look->EndSize();
    settings.IsGlowing = look->IsGlowing();
    settings.ColorOverLifetime = {Colors::White, Colors::White, Colors::White, Colors::Clear};
    Object().AddChild(name, [&](SceneObject& object) {
        auto& system = object.Add<ParticleSystem>(settings);
        system.PlaysOnAwake = false;
        system.StartLifetime = look->Seconds();
        system.Layer = WorldLayer::Above;
        system.Order = -1; // health bars stay readable
        _kinds.push_back({name, system, look->Number(), look->Size(), look->Radius()});
    });
}

Burst ArenaBursts::Find(std::string_view name) const
{
    const auto found = std::ranges::find(_kinds, name, &Kind::Name);
    if (found == _kinds.end())
        throw std::invalid_argument("There are no particles called " + std::string(name));
    return Burst(found - _kinds.begin());
}

// The system is shared, so everything that differs between plays is written anew each time, also
// the push, or the last one would stay. Size scales both the particles and the radius: a record
// with 0.2 and 0.5 gives 0.12 and 0.3 at size 0.6.
void ArenaBursts::Emit(Burst burst, const Vector3& place, const Color& tint, float size, int number,
                       const Vector3& push)
{
    const Kind& kind = _kinds[std::size_t(burst)];
    ParticleSystem& system = *kind.System;
    system.Object().SetPosition(place);
    system.Settings.Burst = number > 0 ? number : kind.Number;
    system.StartSize = kind.Size * size;
    system.EmitterRadius = kind.Radius * size;
    system.StartColor = tint;
    system.StartPush = push;
    system.Play(false);
}
