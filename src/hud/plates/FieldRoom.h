#pragma once
#include "engine/container/Injectable.h"
#include "engine/math/Vector3.h"

#include <span>

class Camera;
class IFieldCover;
class Screen;
namespace QvSim
{
class SimWorld;
}

// Knows what of the battle has to stay in view, for plates that come and go over it. All areas are in pixels.
class FieldRoom final : public Injectable
{
public:
    bool IsSeen(const Vector3& place) const; // on the screen, and below no card
    // Of these places for the middle of a plate, the first where it hides least.
    Vector2 FindRoom(Vector2 size, std::span<const Vector2> middles) const;

    void Inject(Container& services) override;

private:
    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    const IFieldCover* _cards = nullptr;
    const QvSim::SimWorld* _world = nullptr;
};
