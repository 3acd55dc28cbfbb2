#pragma once
#include "engine/math/Rectangle.h"
#include "engine/scene/Component.h"

class Camera;
class Clock;
class FieldRoom;

// Rings a building or site of the world, and keeps its object beside it, where it hides neither that nor the rest of
// the interface.
class ArenaUIWorldSpaceMenu final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void PlaceBeside(SceneObject& view); // pops out of it

    void Inject(Container& services) override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    std::optional<Rectangle> SeenArea() const; // of the view, in units of the parent
    Vector2 MiddleOn(Vector2 side, const Rectangle& seen) const;
    Vector2 FindSide(const Rectangle& seen) const;

    const Camera* _camera = nullptr;
    const Clock* _clock = nullptr;
    const FieldRoom* _room = nullptr;
    Handle<SceneObject> _view;
    Handle<SceneObject> _ring; // around it
    float _width = 0;          // in the world, like the height
    float _height = 0;
    std::optional<Vector2> _side; // of the building; stays while it is open
    float _age = 0;               // seconds since it opened
};
