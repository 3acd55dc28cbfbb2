#pragma once
#include "sim/entities/EntityRef.h"

namespace QvSim
{

class BaseEntity;
class SimWorld;
struct EntityImpactEffectDI;

// All that a hit does to one whom it meets, whoever it is. The source may be gone already, or nobody; `attack` is what
// it had when it fired.
void ApplyImpact(const EntityImpactEffectDI& impact, BaseEntity& target, EntityRef source, int attack, SimWorld& world);

} // namespace QvSim
