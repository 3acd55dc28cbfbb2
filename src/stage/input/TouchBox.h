#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/ui/TouchArea.h"

// Lets what stands on the ground be tapped: give its object an IPressHandler as well.
inline TouchArea& AddTouchBox(SceneObject& object, float width, float height)
{
    auto& touch = object.Add<TouchArea>();
    touch.Size = {width, height, width};
    touch.Center = {0, height / 2, 0};
    return touch;
}
