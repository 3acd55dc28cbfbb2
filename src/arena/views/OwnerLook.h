#pragma once
#include "engine/draw/TintBlock.h"
#include "look/teams/TeamColor.h"

class Container;
namespace QvSim
{
class OwnerInfo;
class SimTeam;
} // namespace QvSim

// What a view wears for whom it belongs to. What is nobody's is grey.
struct OwnerLook {
    const TeamColor* Colors;         // of the player, or else of the team
    const TeamColor* Team;           // of the team: partners have colours of their own, and wear this one besides
    std::shared_ptr<TintBlock> Tint; // none: the picture as it was drawn

    static OwnerLook Of(const QvSim::OwnerInfo& owner, Container& services);
    static OwnerLook Of(const QvSim::SimTeam* team, Container& services);
    static OwnerLook Of(const TeamColor& colors, Container& services) { return Of(colors, colors, services); }
    static const TeamColor& Nobody();

private:
    static OwnerLook Of(const TeamColor& player, const TeamColor& team, Container& services);
};
