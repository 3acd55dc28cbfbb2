#pragma once
#include "engine/math/Rectangle.h"
#include "engine/scene/Component.h"
#include "engine/scene/Handle.h"

#include <vector>

class Camera;
class Clock;
class FieldRoom;

// Rings a building or site of the world, and keeps its object at it like a bubble, with a tail: above its roof, or
// beside it where there is no room above.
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
    // Where the bubble is, seen from the building.
    struct Place {
        Vector2 Side;
        float Slide;    // aside, from −1 to 1: as far as its tail follows
        float Lift = 0; // further up, with a longer tail
        bool IsInTopRow = false;
    };
    struct KeptPlace {
        Handle<SceneObject> View;
        float Height; // of the building before its upgrades, in the world
        std::optional<Place> Where = {};
        Vector2 SeenAt = {}; // the building, then
    };
    std::optional<Rectangle> SeenArea();   // of the view, in units of the parent
    Rectangle Room(bool isInTopRow) const; // between energy and clock, or else below them
    Vector2 MiddleAt(const Place& place, const Rectangle& seen) const;
    KeptPlace& Kept();
    Place FindPlace(const Rectangle& seen) const;
    void PointTail(const Place& place, Vector2 middle, const Rectangle& seen);

    const Camera* _camera = nullptr;
    const Clock* _clock = nullptr;
    const FieldRoom* _room = nullptr;
    Handle<SceneObject> _view;
    Handle<SceneObject> _ring;    // around it
    float _width = 0;             // in the world
    std::vector<KeptPlace> _kept; // of each building: its buttons are pressed from memory
    float _age = 0;               // seconds since it opened
};
