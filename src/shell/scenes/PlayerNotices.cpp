#include "shell/scenes/PlayerNotices.h"

#include "encounters/ISceneManager.h"
#include "engine/scene/Scenes.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"

void PlayerNotices::Update()
{
    if (_waiting.empty() || _services->Get<ISceneManager>().IsSwitching())
        return;
    auto* overlays = _services->Get<Scenes>().Active()->Services().Find<DismissableOverlayManager>();
    if (!overlays)
        return;
    AddSimpleUIErrorModal(overlays->Object()).Show("Oh no!", _waiting.front());
    _waiting.pop_front();
}
