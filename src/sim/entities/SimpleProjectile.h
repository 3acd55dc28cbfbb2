#pragma once
#include "sim/components/Target.h"
#include "sim/entities/BaseEntity.h"
#include "sim/players/TeamNumber.h"
#include "sim/state/State.h"

#include <optional>
#include <string>

namespace QvSim
{

struct ProjectileDI;

// In units a second, and a second more.
struct ProjectileMovementConfiguration {
    Fixed InitialSpeed;
    Fixed Acceleration;
    Fixed MaxSpeed;

    static ProjectileMovementConfiguration ConstantSpeed(Fixed speed) { return {speed, 0, speed}; }

    using State = StateOf<&ProjectileMovementConfiguration::InitialSpeed,
                          &ProjectileMovementConfiguration::Acceleration, &ProjectileMovementConfiguration::MaxSpeed>;
};

// Flies after its target until it is there. When the target is gone, it flies on to the target's last known place.
class SimpleProjectile final : public BaseEntity
{
public:
    static constexpr std::uint16_t TypeId = 30;
    static constexpr int PoolSize = 256;

    struct Config {
        const ProjectileDI* Projectile = nullptr; // what it brings
        EntityRef Source;
        QvSim::TeamNumber TeamNumber;
        QvSim::Target Target;
        int DamageInputValue = 0; // the attack of the source at the launch
        ProjectileMovementConfiguration Movement;

        using State = StateOf<&Config::Source, &Config::TeamNumber, &Config::Target, &Config::DamageInputValue,
                              &Config::Movement>;
    };
    void Configure(const Config& config, FixedVector2 start, const SimWorld& world);
    void UpdateMovement(Fixed deltaSeconds, const SimWorld& world);

    const Config& Configuration() const { return _config; }
    const std::string& ResId() const;

    bool ArrivedAtTarget = false;
    FixedVector2 CurrentVelocity;
    std::optional<FixedVector2> CurrentDirection;
    Fixed CurrentSpeed;

private:
    Config _config;

public:
    using State =
        StateOf<&SimpleProjectile::ArrivedAtTarget, &SimpleProjectile::CurrentVelocity,
                &SimpleProjectile::CurrentDirection, &SimpleProjectile::CurrentSpeed, &SimpleProjectile::_config>;
};

} // namespace QvSim
