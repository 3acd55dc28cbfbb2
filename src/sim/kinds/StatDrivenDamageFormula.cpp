#include "sim/kinds/StatDrivenDamageFormula.h"

#include "schema/design_generated.h"

namespace QvSim
{

StatDrivenDamageFormula::StatDrivenDamageFormula(const Data::StatDamageData& data)
    : BaseDamage(data.BaseValue()), StatMultiplier(data.Multiplier())
{
}

} // namespace QvSim
