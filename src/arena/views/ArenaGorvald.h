#pragma once
#include "data/Damage.h"
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "engine/math/Vector3.h"
#include "sim/events/GorvaldEvents.h"

#include <optional>
#include <string_view>

class ArenaFeedback;
class ArenaGorvaldRig;
class ArenaObjectManager;
class ArenaTeamManager;
class ArenaUnitHealthBar;
struct ArenaDeltaTime;

struct ArenaGorvaldConfig {
    const QvSim::Gorvald* Gorvald = nullptr;
};

// A player's Gorvald. Comes from a pool: see LifecycleFactory.
class ArenaGorvald final : public ConfigurableBehaviour<ArenaGorvaldConfig, ArenaGorvald>
{
public:
    static constexpr std::string_view TouchLayer = "Gorvalds"; // taps go through them to what stands behind

    const QvSim::Gorvald* CurrentGorvald() const { return _gorvald; } // none once it has left the battle
    bool IsLocal() const;                                             // the local player's

    void OnUsedAbility();
    void OnHealthChanged(const QvSim::Damage& damage);
    void MoveToPosition(FixedVector2 areaPosition); // vanishes and appears there again
    void StartDespawn(QvSim::GorvaldDespawnConfig::Style disappearStyle);
    void Finish(); // back into the pool

    void Inject(Container& services) override;
    void Update() override;

private:
    void DoConfigure(const ConfigRequest<ArenaGorvaldConfig>& request,
                     const Lifecycle<ArenaGorvald>& lifecycle) override;
    void AppearAt(const Vector3& place);
    void Disappear(bool isDestroyed);
    void FaceEnemyNexus();

    Container* _services = nullptr;
    const Observable<ArenaDeltaTime>* _steps = nullptr; // of the battle: its rig lives in them
    ArenaObjectManager* _views = nullptr;
    ArenaTeamManager* _teams = nullptr;
    ArenaFeedback* _feedback = nullptr;
    ArenaUnitHealthBar* _healthBar = nullptr; // a part of the same template
    const QvSim::Gorvald* _gorvald = nullptr;
    Handle<ArenaGorvaldRig> _currentRig;
    Task<> _disappearance;             // of the rig before
    std::optional<Vector3> _nextPlace; // where it appears once it has vanished
};
Template ArenaGorvaldTemplate();
