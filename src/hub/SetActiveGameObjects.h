#pragma once
#include "engine/scene/SceneObject.h"

#include <vector>

inline void SetActiveGameObjects(const std::vector<SceneObject*>& objects, bool isActive)
{
    for (SceneObject* object : objects)
        object->SetActive(isActive);
}
