#pragma once
#include "sim/events/SimEvent.h"

#include <string>

namespace QvSim
{

// An event in a line: its name, then its values. Entities by their 64-bit id, positions and totals of energy in raw
// fixed-point, damage as physical, fire, cold, electric, psychic, healing.
std::string EventText(const SimEvent& event);

} // namespace QvSim
