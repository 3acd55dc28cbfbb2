#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <vector>

class ArenaTeamManager;
class SpriteRenderer;
namespace QvSim
{
class Gorvald;
class SimWorld;
} // namespace QvSim

// Shows over which tower slot or nexus each Gorvald has taken charge: a sign in its player's colour, side by side where
// several share a place, and lifted where a tower stands.
class ArenaGorvaldMarkers final : public Component
{
public:
    void Inject(Container& services) override;

private:
    void Refresh();
    Vector3 PlaceFor(const QvSim::Gorvald& gorvald) const;
    SpriteRenderer& NeedMarker(std::size_t index);

    ArenaTeamManager* _teams = nullptr;
    QvSim::SimWorld* _world = nullptr;
    std::vector<SpriteRenderer*> _markers;
};
