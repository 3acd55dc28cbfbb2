#pragma once
#include "arena/battle/ILoadingOverlay.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class CanvasGroup;
class Clock;
class Image;
class Scene;

// The postcard of the island with the level's name, over a battle that is being prepared. It fades into the battle,
// which does not wait for it; a tap takes it away at once.
class LevelCard final : public Component, public ILoadingOverlay, public IPointerHandler
{
public:
    Image* Postcard = nullptr; // set by the template
    CanvasGroup* Group = nullptr;

    void Inject(Container& services) override;
    void Update() override;
    void Hide() override { _isLeaving = true; }
    void OnPointerDown(const PointerEvent&) override { Object().SetActive(false); }

private:
    const Clock* _clock = nullptr;
    bool _isLeaving = false;
    float _secondsOfLeaving = 0;
};

// Needs the records of the level and its island in the scene's services.
void AddLevelCard(Scene& arena);
