#pragma once
#include "engine/container/Injectable.h"
#include "engine/math/Vector3.h"
#include "hud/plates/PlateLayout.h"

#include <vector>

class Camera;
class Hooks;
class IFieldCover;
class Screen;
namespace QvSim
{
class SimWorld;
}

// Knows what of the battle is seen, and what is worth seeing. All areas are in pixels.
class FieldRoom final : public Injectable
{
public:
    std::vector<FieldSight> Sights() const;
    std::vector<Rectangle> Cards() const;                        // and chips, also where they come and go
    bool IsSeen(const Vector3& place, float fromEdge = 0) const; // on the screen, and below no card
    Vector3 FreeGround(Hooks& scene) const;                      // to tap on, near the middle of what is seen
    Vector3 SeenPartOf(const Vector3& fight) const;              // that place itself, if nothing is

    void Inject(Container& services) override;

private:
    const std::vector<Vector3>& Battleground() const;

    const Camera* _camera = nullptr;
    const Screen* _screen = nullptr;
    const IFieldCover* _cards = nullptr;
    const QvSim::SimWorld* _world = nullptr;
    mutable std::vector<Vector3> _battleground; // once somebody has asked for it
};
