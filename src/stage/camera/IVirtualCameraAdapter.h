#pragma once
#include "stage/camera/CameraOrientation.h"

// What the composer places: the scene's camera, or whatever stands in for one.
class IVirtualCameraAdapter
{
public:
    virtual ~IVirtualCameraAdapter() = default;
    virtual Vector3 PositionCamera() const = 0;
    virtual Vector3 ViewDirection() const = 0;
    virtual void SetOrientation(const CameraOrientation& orientation) = 0;
};
