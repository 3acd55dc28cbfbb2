#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"
#include "reactive/Event.h"

class CavernHubFocusable;

// A tap focuses its object, or ends that.
class CavernHubTapToFocus final : public Component, public IPressHandler
{
public:
    Event<> OnTapped; // before the focus changes

    void Tap();
    void OnPointerPress(const PointerEvent& event) override;

    void Inject(Container& services) override;

private:
    CavernHubFocusable* _focusable = nullptr; // of the same object
};

// Lets something in the hub be tapped and focused; the box is as large as it looks.
CavernHubFocusable& AddTapFocusable(SceneObject& thing, float width, float height);
