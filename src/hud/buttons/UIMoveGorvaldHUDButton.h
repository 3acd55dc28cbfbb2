#pragma once
#include "hud/buttons/DragOutButton.h"

class ArenaTeamManager;
namespace QvSim
{
class SimWorld;
struct ISimGorvaldInstanceData;
} // namespace QvSim

// The local player's Gorvald: dragging it onto one of the team's slots, or home onto the nexus, moves it there.
class UIMoveGorvaldHUDButton final : public DragOutButton
{
public:
    const QvSim::ISimGorvaldInstanceData* Kind = nullptr; // set by the template, like the next one
    Image* Cooldown = nullptr;                            // the bright part, which grows like a clock

    bool CanUse() const override;

    void Inject(Container& services) override;

private:
    void Refresh() override;
    std::string Explain() const override;
    ItemInBattle About() const override;

    ArenaTeamManager* _teams = nullptr;
    QvSim::SimWorld* _world = nullptr;
};

UIMoveGorvaldHUDButton& AddMoveGorvaldHUDButton(SceneObject& row, const QvSim::ISimGorvaldInstanceData& gorvald,
                                                const Color& owner);
