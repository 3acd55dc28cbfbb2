#pragma once
#include "engine/math/Box.h"
#include "stage/camera/CameraOrientation.h"

// Where the point that a camera looks at has to stay.
class ICameraBoundsProvider
{
public:
    virtual ~ICameraBoundsProvider() = default;
    virtual Box Bounds() const = 0;
    // Whether a camera that stands so looks at them.
    bool InBounds(const CameraOrientation& camera) const
    {
        constexpr float Sight = 5000;
        const auto distance = Bounds().Hit({camera.Position, Normalized(camera.FocalPoint - camera.Position)});
        return distance && *distance <= Sight;
    }
};
