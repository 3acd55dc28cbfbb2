#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

class ArenaCameraViewController;

// Drags the ground below the finger and zooms with the wheel, until the gesture input is there.
class PlainGestures final : public Component, public IDragHandler, public IWheelHandler, public IPressHandler
{
public:
    void Inject(Container& services) override;
    void OnPointerPress(const PointerEvent&) override {}
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;

private:
    ArenaCameraViewController* _camera = nullptr;
    Vector3 _grabbed;
};
