#pragma once
#include "arena/effects/Effect.h"
#include "engine/container/Injectable.h"

#include <map>

// How a kind of projectile flies, and what is seen where it starts, on its way, and where it hits.
struct ProjectileEffects {
    float Size;
    float Arc;  // how high it rises on its way, in shares of the way
    float Spin; // degrees a second; 0: it points where it flies
    Effect OnFire;
    Effect Flight;
    Effect OnImpact;
};

// The effects of one kind of record, by the record's id.
template <class T>
class EffectTable
{
public:
    const T* TryGet(std::string_view id) const
    {
        const auto found = _effects.find(id);
        return found == _effects.end() ? nullptr : &found->second;
    }

    template <class Record>
    void Read(const char* folder, Container& services); // of content/records

private:
    std::map<std::string, T, std::less<>> _effects;
};

// All effects that designers describe, in the folders of content/records that bear the names of these tables. They are
// read while the battle loads.
class ArenaEffects final : public Injectable
{
public:
    void Inject(Container& services) override;
    // That of "default_projectile" for an unknown one.
    const ::ProjectileEffects& OfProjectile(std::string_view id) const;

    EffectTable<Effect> AreaEffects;           // where an area works on slugs
    EffectTable<Effect> GorvaldAbilityEffects; // right before an ability strikes
    EffectTable<Effect> SlugEffects;           // "slugfx_slugdrop", "slugfx_recall"
    EffectTable<Effect> BuildingEffects;       // "extractor_home", "extractor_away"
    EffectTable<::ProjectileEffects> ProjectileEffects;
};
