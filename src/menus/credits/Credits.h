#pragma once
#include "engine/scene/Component.h"
#include "look/windows/ModalUI.h"

class Clock;
class ScrollArea;
struct Template;

// Who made the game, on a list that scrolls by itself. What stands on it is content/credits.json.
class Credits final : public Component, public IModalUI
{
public:
    static constexpr bool NeedsRect = true;

    ScrollArea* Scroll = nullptr; // set by the template
    float ScrollSpeed = 60;       // units a second
    float ScrollDelayInSeconds = 2;

    void DismissFromEscape(); // if nothing lies over it
    void DismissModal() override;

    void Inject(Container& services) override;
    void OnEnable() override;
    void LateUpdate() override;
    void OnDestroy() override;

private:
    ModalUI* _modalUI = nullptr;
    const Clock* _clock = nullptr;
    bool _onPause = false; // nobody looks
    float _delay = 0;
};

// A screen of its own over its parent. There is only one at a time: a second one is gone at once.
Template CreditsTemplate();
