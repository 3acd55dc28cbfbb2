#pragma once
#include "engine/math/Box.h"

// Where the point that a camera looks at has to stay.
class ICameraBoundsProvider
{
public:
    virtual ~ICameraBoundsProvider() = default;
    virtual Box Bounds() const = 0;
};
