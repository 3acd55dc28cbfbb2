#pragma once
#include "engine/scene/SceneObject.h"

// Takes away all that stands in a place.
inline void ClearPlace(SceneObject& place)
{
    while (!place.Children().empty())
        place.Children().back()->Destroy();
}
