/*
 * Gives the conversion of strategy forms a single compiled home.
 */
#include "data/forms/AIStrategyDataT.h"

Data::Record<Data::AIStrategyData> Data::ToRecord(const AIStrategyDataT& strategy)
{
    // The explicit template argument is needed: without it, overload resolution would prefer this
    // very function, which would call itself forever.
    return ToRecord<AIStrategyDataT>(strategy);
}
