#pragma once
#include "engine/scene/Component.h"

// Lets several holders hide its object, or switch off one component, independently: it shows while nobody who holds a
// handle wishes it hidden.
class SharedActiveToggler final : public Component
{
public:
    Handle<Component> TargetBehaviourInstead; // switched instead of the object, if set

    // A wish that stands until it is disposed. When it changes, it counts from the next UpdateActive on.
    struct Wish : Disposable {
        std::shared_ptr<bool> DesireActive;
    };
    Wish CreateHandle(bool desireActive);
    void UpdateActive();

private:
    std::vector<std::shared_ptr<const bool>> _wishes;
};
