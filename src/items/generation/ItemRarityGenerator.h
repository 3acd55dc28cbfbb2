#pragma once
#include "schema/types_generated.h"

namespace ItemRarityGenerator
{
// The more magic find, the rarer: in per cent of the chances that everybody has.
Data::ItemRarityType GetRarityUsingMagicFind(int magicFind);
} // namespace ItemRarityGenerator
