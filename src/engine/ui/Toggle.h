#pragma once
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/ValueWidget.h"

// On or off; a press changes it.
class Toggle final : public ValueWidget<bool>, public IPressHandler
{
public:
    SceneObject* Mark = nullptr; // active while it is on
    bool IsInteractable = true;

    void OnPointerPress(const PointerEvent& /*event*/) override
    {
        if (IsInteractable)
            Set(!Get());
    }

private:
    void Show() override
    {
        if (Mark)
            Mark->SetActive(Get());
    }
};
