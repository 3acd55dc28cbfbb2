#pragma once
#include "engine/ui/PointerHandlers.h"
#include "engine/ui/UIRect.h"

class Clock;

// Moves its content behind its own rectangle: by dragging, with the wheel, and on for a moment after letting go.
// The content never leaves a gap that it could fill. Give the object a ClipArea too.
class ScrollArea final : public Component, public IPointerHandler, public IDragHandler, public IWheelHandler
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Content = nullptr; // a direct child
    bool Sideways = false;
    bool UpAndDown = true;
    float WheelStep = 60; // units for a notch

    // 0 to 1 on each axis: at {0, 1} the content shows its upper left corner.
    Vector2 Position() const;
    void SetPosition(Vector2 position);

    void Inject(Container& services) override;
    void OnDisable() override { _isDragging = false; } // the finger goes up unheard
    void LateUpdate() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;

private:
    Vector2 Hidden() const; // how much larger the content is
    Rectangle ContentArea() const;
    void MoveBy(Vector2 units);
    Vector2 ToUnits(Vector2 pixels) const;

    Clock* _clock = nullptr;
    Vector2 _velocity; // units a second
    Vector2 _dragged;  // in this frame
    bool _isDragging = false;
};
