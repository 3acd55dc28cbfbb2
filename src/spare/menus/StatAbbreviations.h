#pragma once
#include "schema/types_generated.h"

#include <string_view>

// Names of a few letters, for where a sign or a whole word finds no room.
namespace StatHelper
{
std::string_view StatToAbbrev(Data::StatType stat); // "???" for one that has none
std::string_view DamageToAbbrev(Data::DamageType damage);
} // namespace StatHelper
