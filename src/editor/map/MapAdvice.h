#pragma once
#include "data/maps/SerializedMapData.h"

namespace Data
{
struct QvDataLibrary;
}

namespace QvEd
{
// What goes on without a map that can be played, in words for the designer: sentences that each begin with a blank.
std::string AdviseOn(const SerializedMapData& map, const Data::QvDataLibrary& library); // none: empty
} // namespace QvEd
