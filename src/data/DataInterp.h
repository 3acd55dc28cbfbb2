#pragma once

#include "data/Damage.h"
#include "schema/design_generated.h"

// Design values that grow with a level. Each takes a list of points in ascending level order and gives the value at
// `level`: straight lines between the points, the first value below them, the last one above, the constant without any.
namespace Data::DataInterp
{
int LinearInt(int level, int constant, const flatbuffers::Vector<const ScaledIntValue*>* points);
Fixed LinearFix(int level, float constant, const flatbuffers::Vector<const ScaledFloatValue*>* points);
Fixed LinearFix(int effectLevel, float constant, const flatbuffers::Vector<const ScaledEffectValueFloat*>* points);

// Each kind of damage on its own. Without points: `constant`, which may be none.
QvSim::Damage LinearDamage(int level, const DamageData* constant,
                           const flatbuffers::Vector<flatbuffers::Offset<ScaledDamageValue>>* points);
// Without points: all factors 0.
QvSim::DamageMultiplier LinearResistance(int level,
                                         const flatbuffers::Vector<flatbuffers::Offset<ScaledResistanceValue>>* points);

// The effect level that belongs to an ability level.
int LinearAbilityELevel(int abilityLevel, int constant,
                        const flatbuffers::Vector<const ScaledAbilityEffectLevel*>* points);
} // namespace Data::DataInterp
