#pragma once
#include "engine/math/Plane.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/InputHandlers.h"
#include "engine/ui/PointerHandlers.h"

#include <optional>

// Two ways to handle what is seen with the fingers alone, wherever an object receives pointers: one finger (or the
// mouse) that drags, and two that pinch. World places lie on the surface that was touched. Both may stand on the same
// object.

struct SinglePointerDrag {
    Vector2 PosScreenPrevious, PosScreenNew;
    Vector3 PosWorldPrevious, PosWorldNew;

    Vector2 DeltaScreenPos() const { return PosScreenNew - PosScreenPrevious; }
    Vector3 DeltaWorldPos() const { return PosWorldNew - PosWorldPrevious; }
};

class ISinglePointerInputHandler
{
public:
    virtual ~ISinglePointerInputHandler() = default;
    virtual void OnClick(Vector2 /*posScreen*/, const Vector3& /*posWorld*/) {}
    virtual void OnDragStart(Vector2 /*posScreen*/, const Vector3& /*posWorld*/) {}
    virtual void OnDrag(const SinglePointerDrag& /*drag*/) {}
    virtual void OnDragEnd(Vector2 /*posScreen*/, const Vector3& /*posWorld*/) {}
};

struct Pinch {
    float ScreenGapDist = 0, ScreenGapPrevious = 0; // between the fingers; the previous one is 0 at first
    float WorldGapDist = 0, WorldGapPrevious = 0;
    Vector2 PosScreen, PosScreenPrevious; // between them
    Vector3 PosWorld, PosWorldPrevious;
};

class IPinchInputHandler
{
public:
    virtual ~IPinchInputHandler() = default;
    virtual void OnPinchStart(const Pinch& /*pinch*/) {}
    virtual void OnPinchChange(const Pinch& /*pinch*/) {}
    virtual void OnPinchEnd(const Pinch& /*pinch*/) {}
};

class SinglePointerInputModule final : public Component,
                                       public InputHandlers<ISinglePointerInputHandler>,
                                       public IPressHandler,
                                       public IDragHandler
{
public:
    bool IsDragging() const { return _fingerId.has_value(); }

    void OnPointerPress(const PointerEvent& event) override;
    bool TakesQuickPresses() const override { return true; }
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    std::optional<int> _fingerId;
    SinglePointerDrag _drag;
};

class PinchInputModule final : public Component,
                               public InputHandlers<IPinchInputHandler>,
                               public IPointerHandler,
                               public IDragHandler
{
public:
    bool IsPinching() const { return _first && _second; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;

private:
    struct Finger {
        int Id;
        Vector2 PosScreen;
    };
    void UpdateState(const Finger& first, const Finger& second, const PointerEvent& event);

    std::optional<Finger> _first, _second;
    Pinch _pinch;
};
