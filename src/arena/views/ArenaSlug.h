#pragma once
#include "arena/views/PlainView.h"
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"

#include <optional>

namespace QvSim
{
class SlugAbility;
class UnitAgent;
struct StatusEffectDI;
} // namespace QvSim

struct ArenaSlugConfig {
    const QvSim::UnitAgent* Unit = nullptr;
    Vector3 InitialDirection; // a point that it faces at first
};

// A slug. Comes from a pool: see LifecycleFactory.
class ArenaSlug final : public ConfigurableBehaviour<ArenaSlugConfig, ArenaSlug>
{
public:
    const QvSim::UnitAgent* CurrentUnit() const { return _unit; }

    void PlaySpawnSpecialEffects();
    void UseAbility(const QvSim::SlugAbility& ability, std::optional<Vector3> target);
    void TakeDamage(const QvSim::Damage& damage);
    void AddStatusEffect(const QvSim::StatusEffectDI& effect);
    void RemoveStatusEffect(const QvSim::StatusEffectDI& effect);
    void PlayDeathSpecialEffects();
    void Finish(); // back into the pool

private:
    void DoConfigure(const ConfigRequest<ArenaSlugConfig>& request, const Lifecycle<ArenaSlug>& lifecycle) override;

    const QvSim::UnitAgent* _unit = nullptr;
};
Template ArenaSlugTemplate();
