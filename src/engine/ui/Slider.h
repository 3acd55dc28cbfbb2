#pragma once
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/ValueWidget.h"

// A number between two ends, set by pressing or dragging along its width.
class Slider final : public ValueWidget<float>, public IPointerHandler, public IDragHandler
{
public:
    SceneObject* Fill = nullptr; // stretched from the left end to the value
    SceneObject* Knob = nullptr; // stands at the value
    bool IsInteractable = true;

    void SetRange(float least, float greatest, bool wholeNumbers = false);
    float Least() const { return _least; }
    float Greatest() const { return _greatest; }

    void OnEnable() override { Show(); }
    void OnPointerDown(const PointerEvent& event) override { Follow(event); }
    void OnDrag(const PointerEvent& event) override { Follow(event); }

private:
    float Allowed(float value) const override;
    void Show() override;
    void Follow(const PointerEvent& event);

    float _least = 0;
    float _greatest = 1;
    bool _wholeNumbers = false;
};
