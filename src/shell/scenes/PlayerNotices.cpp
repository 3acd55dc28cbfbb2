#include "shell/scenes/PlayerNotices.h"

#include "encounters/ISceneManager.h"
#include "engine/scene/Scenes.h"
#include "hud/battle/ArenaUIController.h"
#include "hud/battle/ArenaUIPauseMenu.h"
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
    Container& scene = _openScenes->Active()->Services();
    auto* overlays = scene.Find<DismissableOverlayManager>();
    if (!overlays)
        return;
    auto* battle = scene.Find<ArenaUIController>();
    if (battle && !battle->PauseMenu->IsActive())
        battle->PressedPause(); // nobody reads and plays at once
    AddSimpleUIErrorModal(overlays->Object()).Show("Oh no!", _waiting.front());
    _waiting.pop_front();
}
