#include "engine/framework/SharedActiveToggler.h"

#include "engine/scene/SceneObject.h"

Disposable SharedActiveToggler::CreateHandle(bool desireActive)
{
    const int hiding = desireActive ? 0 : 1;
    _hidingHandles += hiding;
    UpdateActive();
    return Disposable([toggler = Handle<SharedActiveToggler>(this), hiding] {
        if (!toggler)
            return;
        toggler->_hidingHandles -= hiding;
        toggler->UpdateActive();
    });
}

void SharedActiveToggler::UpdateActive()
{
    if (TargetBehaviourInstead)
        TargetBehaviourInstead->SetEnabled(_hidingHandles == 0);
    else
        Object().SetActive(_hidingHandles == 0);
}
