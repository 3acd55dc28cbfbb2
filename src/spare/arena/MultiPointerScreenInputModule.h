#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/InputHandlers.h"
#include "engine/ui/PointerHandlers.h"

#include <span>

struct TrackedPointer {
    int PointerId;
    Vector2 StartPosScreen;
    Vector2 CurPosScreen = StartPosScreen;
    Vector2 PrevPosScreen = StartPosScreen;
    bool HasMoved = false;
};

class IMultiPointerInputHandler
{
public:
    virtual ~IMultiPointerInputHandler() = default;
    virtual void OnPointerAdded(const TrackedPointer&) {}
    virtual void OnPointerRemoved(const TrackedPointer&) {}
    virtual void OnPointersMoved(std::span<const TrackedPointer>) {} // all of them, the oldest first
};

class IScrollWheelHandler
{
public:
    virtual ~IScrollWheelHandler() = default;
    virtual void OnScrolled(float delta) = 0;
};

// Tells of the fingers themselves, for gestures that the world's own don't know: those that went down on its object, up
// to a number; a further one is left alone for its whole life.
class MultiPointerScreenInputModule final : public Component,
                                            public InputHandlers<IMultiPointerInputHandler>,
                                            public InputHandlers<IScrollWheelHandler>,
                                            public IPointerHandler,
                                            public IDragHandler,
                                            public IWheelHandler
{
public:
    std::size_t NumPointersToTrack = 2;

    using InputHandlers<IMultiPointerInputHandler>::AddHandler;
    using InputHandlers<IMultiPointerInputHandler>::RemoveHandler;
    using InputHandlers<IScrollWheelHandler>::AddHandler;
    using InputHandlers<IScrollWheelHandler>::RemoveHandler;
    void NotifyOfChange(); // as if they had moved

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;

private:
    std::vector<TrackedPointer> _pointers;
};
