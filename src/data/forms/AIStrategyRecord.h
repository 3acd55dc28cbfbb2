#pragma once
#include "schema/design_forms.h"

namespace Data
{
// Compiled once, in optimised code: whoever packs records anew in a quick build slows down all others that do.
Record<AIStrategyData> ToRecord(const AIStrategyDataT& strategy);
} // namespace Data
