#pragma once
#include "engine/container/Template.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class ArenaObjectManager;
namespace QvSim
{
struct GorvaldArea;
}

// Footprints on the ground, where Gorvalds may go.
class ArenaGorvaldArea final : public Component
{
public:
    void Inject(Container& services) override;

    const QvSim::GorvaldArea& GorvaldArea() const { return *_area; }

    // Where a Gorvald of that area is shown: as it is, but in front of a nexus instead of inside.
    static Vector3 StandingPlace(const Vector3& areaPosition, const ArenaObjectManager& views);

private:
    const QvSim::GorvaldArea* _area = nullptr;
};
Template ArenaGorvaldAreaTemplate();
