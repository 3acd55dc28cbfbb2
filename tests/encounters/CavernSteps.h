#pragma once
#include "data/QvDataLibrary.h"
#include "schema/design_generated.h"

#include <string>
#include <vector>

// The doors and stories of a cavern, in the order in which they open: up to one of them, or all.
inline std::vector<std::string> StepsOf(const Data::QvDataLibrary& library, const std::string& cavernId,
                                        const std::string& upTo = {})
{
    std::vector<std::string> steps;
    for (const auto* step : *library.WorldCaverns.TryGet(cavernId)->ZoneIds()) {
        if (step->str() == upTo)
            break;
        steps.push_back(step->str());
    }
    return steps;
}
