#include "shell/scenes/PlayerNotices.h"

#include "encounters/ISceneManager.h"
#include "engine/scene/Scenes.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"

void PlayerNotices::Inject(Container& services)
{
    _scenes = &services.Get<ISceneManager>();
    _openScenes = &services.Get<Scenes>();
}

void PlayerNotices::Update()
{
    if (_waiting.empty() || _scenes->IsSwitching())
        return;
    auto* overlays = _openScenes->Active()->Services().Find<DismissableOverlayManager>();
    if (!overlays)
        return;
    AddSimpleUIErrorModal(overlays->Object()).Show("Oh no!", _waiting.front());
    _waiting.pop_front();
}
