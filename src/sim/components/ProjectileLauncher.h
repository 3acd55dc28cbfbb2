#pragma once
#include "sim/players/TeamNumber.h"
#include "sim/stats/DynamicStat.h"

namespace QvSim
{

class BaseEntity;
class SimWorld;
struct ProjectileDI;

// Fires what the abilities of slugs and defense towers fire.
class ProjectileLauncher
{
public:
    // An ability without a projectile fires nothing. The attack stat counts as it is at each launch.
    void Configure(const ProjectileDI* projectile, BaseEntity& launcher, TeamNumber team,
                   const RoundedIntDynamicStat& attack, SimWorld& world);
    void Launch(BaseEntity& target); // at the launcher itself, the projectile takes effect on the spot

private:
    void ApplyToLauncher();

    const ProjectileDI* _projectile = nullptr;
    BaseEntity* _launcher = nullptr;
    TeamNumber _team;
    const RoundedIntDynamicStat* _attack = nullptr;
    SimWorld* _world = nullptr;
};

} // namespace QvSim
