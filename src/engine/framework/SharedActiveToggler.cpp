/*
 * Joins the wishes of several holders: a single false one switches the target off, and with none
 * left it is on. Creating or disposing a wish applies the result at once.
 */
#include "engine/framework/SharedActiveToggler.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

SharedActiveToggler::Wish SharedActiveToggler::CreateHandle(bool desireActive)
{
    const auto wish = std::make_shared<bool>(desireActive);
    _wishes.push_back(wish);
    UpdateActive();
    // The toggler may be gone by the time a wish is disposed, hence the handle. Erasing compares
    // pointers, so other wishes of equal value stay.
    return {Disposable([toggler = Handle<SharedActiveToggler>(this), wish] {
                if (!toggler)
                    return;
                std::erase(toggler->_wishes, wish);
                toggler->UpdateActive();
            }),
            wish};
}

void SharedActiveToggler::UpdateActive()
{
    const bool isActive = std::ranges::all_of(_wishes, [](const auto& wish) { return *wish; });
    if (TargetBehaviourInstead)
        TargetBehaviourInstead->SetEnabled(isActive);
    else
        Object().SetActive(isActive);
}
