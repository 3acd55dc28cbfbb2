#pragma once
#include "engine/container/Container.h"
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"
#include "hub/focus/CavernHubFocusManager.h"

// On the ground: a tap beside whatever is focused ends that.
class TapAside final : public Component, public IPressHandler
{
public:
    void OnPointerPress(const PointerEvent& /*event*/) override { _focus->EndFocus(); }
    void Inject(Container& services) override { _focus = &services.Get<CavernHubFocusManager>(); }

private:
    CavernHubFocusManager* _focus = nullptr;
};
