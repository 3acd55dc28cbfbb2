#pragma once
#include "engine/layout/LayoutController.h"

class Hooks;

// Sizes and places what rows, columns, grids and their like hold. The loop rebuilds what has changed once a frame.
class Layout
{
public:
    static void RebuildChanged(Hooks& hooks);
    // At once, for who needs to read the places now.
    static void RebuildNow(SceneObject& object);

    // What a child asks for: the largest of its elements of highest priority, or the other value when none says.
    static float MinSize(const SceneObject& child, int axis, float otherwise = 0);
    static float PreferredSize(const SceneObject& child, int axis, float otherwise = 0); // at least the minimum
    static float FlexibleSize(const SceneObject& child, int axis);
};
