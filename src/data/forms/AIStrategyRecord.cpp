/*
 * Compiles the conversion of strategy forms into records in one place.
 */
#include "data/forms/AIStrategyRecord.h"

Data::Record<Data::AIStrategyData> Data::ToRecord(const AIStrategyDataT& strategy)
{
    // Naming the template argument selects the template; a plain call would choose this function
    // again and never end.
    return ToRecord<AIStrategyDataT>(strategy);
}
