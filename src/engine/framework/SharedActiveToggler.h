#pragma once
#include "engine/scene/Component.h"

// Lets several holders hide its object, or switch off one component, independently: it shows while nobody who holds a
// handle wishes it hidden.
class SharedActiveToggler final : public Component
{
public:
    Handle<Component> TargetBehaviourInstead; // switched instead of the object, if set

    // The wish stands until the handle is disposed.
    Disposable CreateHandle(bool desireActive);

private:
    void UpdateActive();

    int _hidingHandles = 0;
};
