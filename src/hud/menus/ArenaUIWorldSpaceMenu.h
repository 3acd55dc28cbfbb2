#pragma once
#include "engine/math/Rectangle.h"
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"
#include "hud/plates/Bubble.h"

#include <vector>

class Camera;
class Clock;
class FieldRoom;

// Rings a building or site of the world, and keeps its object at it like a bubble, with a tail: above its roof, or
// beside it where that hides less.
class ArenaUIWorldSpaceMenu final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Tail = nullptr; // set by the template; it points downwards

    void PlaceAt(SceneObject& view); // pops out of it

    void Inject(Container& services) override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    struct Spot {
        Bubble::Place Place;
        bool IsInTopRow = false; // between energy and clock
    };
    struct KeptPlace {
        Handle<SceneObject> View;
        float Height; // of the building before its upgrades, in the world
        std::optional<Spot> Where = {};
        Vector2 SeenAt = {}; // the building, then
    };
    std::optional<Rectangle> SeenArea(); // of the view, in units of the parent
    Bubble BubbleAt(const Rectangle& seen, bool isInTopRow) const;
    KeptPlace& Kept();
    Spot FindSpot(const Rectangle& seen) const;

    const Camera* _camera = nullptr;
    const Clock* _clock = nullptr;
    const FieldRoom* _room = nullptr;
    Handle<SceneObject> _view;
    Handle<SceneObject> _ring;    // around it
    float _width = 0;             // in the world
    std::vector<KeptPlace> _kept; // of each building: its buttons are pressed from memory
    float _age = 0;               // seconds since it opened
};
