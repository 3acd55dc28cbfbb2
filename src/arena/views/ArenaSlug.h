#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "engine/math/Color.h"
#include "engine/math/Vector3.h"

#include <optional>

class ArenaBursts;
class ArenaSlugRig;
class ArenaTeamManager;
class ArenaTransformInterpolator;
class ArenaUnitHealthBar;
class ArenaUnitStatusEffects;
class Clock;
class CrowdMember;
class IArenaAlerts;
class Nearness;
struct ArenaDeltaTime;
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
    const QvSim::UnitAgent* CurrentUnit() const { return _unit; } // none once it has left the battle

    void PlaySpawnSpecialEffects();
    void UseAbility(const QvSim::SlugAbility& ability, std::optional<Vector3> target);
    void TakeDamage(const QvSim::Damage& damage, const Color* power = nullptr); // in the colour of a Gorvald's power
    void AddStatusEffect(const QvSim::StatusEffectDI& effect);
    void RemoveStatusEffect(const QvSim::StatusEffectDI& effect);
    void PlayDeathSpecialEffects();
    void Cheer();
    void Finish(); // back into the pool, as soon as its death has been seen

    void Inject(Container& services) override;
    void Update() override;

private:
    void DoConfigure(const ConfigRequest<ArenaSlugConfig>& request, const Lifecycle<ArenaSlug>& lifecycle) override;
    void UpdateDeath();
    void FinishRig();
    bool IsLocal() const;

    Container* _services = nullptr;
    const Observable<ArenaDeltaTime>* _steps = nullptr; // of the battle: its rig lives in them
    ArenaTeamManager* _teams = nullptr;
    IArenaAlerts* _alerts = nullptr; // may be missing
    const Clock* _clock = nullptr;
    ArenaBursts* _bursts = nullptr;
    const Nearness* _nearness = nullptr;
    ArenaTransformInterpolator* _movement = nullptr; // these are parts of the same template
    CrowdMember* _crowd = nullptr;
    ArenaUnitHealthBar* _healthBar = nullptr;
    ArenaUnitStatusEffects* _statusEffects = nullptr;

    const QvSim::UnitAgent* _unit = nullptr;
    Handle<ArenaSlugRig> _currentRig;
    Vector3 _currentPos; // where it really is
};
Template ArenaSlugTemplate();
