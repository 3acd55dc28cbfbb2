#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/PointerHandlers.h"

#include <algorithm>
#include <span>
#include <vector>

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
                                            public IPointerHandler,
                                            public IDragHandler,
                                            public IWheelHandler
{
public:
    std::size_t NumPointersToTrack = 2;

    // Handlers are components.
    void AddHandler(IMultiPointerInputHandler& handler) { Add(_handlers, handler); }
    void RemoveHandler(IMultiPointerInputHandler& handler) { std::erase(_handlers, Handle(handler)); }
    void AddHandler(IScrollWheelHandler& handler) { Add(_wheelHandlers, handler); }
    void RemoveHandler(IScrollWheelHandler& handler) { std::erase(_wheelHandlers, Handle(handler)); }
    void NotifyOfChange(); // as if they had moved

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnWheel(const PointerEvent& event) override;

private:
    template <class Handler>
    static void Add(std::vector<Handle<Handler>>& handlers, Handler& handler)
    {
        if (std::ranges::find(handlers, Handle(handler)) == handlers.end())
            handlers.emplace_back(handler);
    }

    std::vector<TrackedPointer> _pointers;
    std::vector<Handle<IMultiPointerInputHandler>> _handlers;
    std::vector<Handle<IScrollWheelHandler>> _wheelHandlers;
};
