/*
 * Unpacks a design record's three filters; a null record leaves them zero-initialised.
 */
#include "sim/kinds/Targeting.h"

#include "schema/design_generated.h"

namespace QvSim
{

Targeting::Targeting(const Data::TargetingData* data)
{
    if (data)
        *this = Targeting(data->Subjects(), data->Factions(), data->Conditionals());
}

} // namespace QvSim
