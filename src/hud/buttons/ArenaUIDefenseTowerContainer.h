#pragma once
#include "engine/scene/Component.h"

class ArenaTeamManager;
struct Color;
namespace QvSim
{
class SimWorld;
struct SimPlayerLoadout;
} // namespace QvSim

// A card for each defence tower of the local player's loadout. They give the field its room back while there is no free
// slot on which one could be built.
class ArenaUIDefenseTowerContainer final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void Fill(const QvSim::SimPlayerLoadout& loadout, const Color& owner);

    void Inject(Container& services) override;

private:
    void Refresh(); // after each step of the battle

    ArenaTeamManager* _teams = nullptr;
    QvSim::SimWorld* _world = nullptr;
};
