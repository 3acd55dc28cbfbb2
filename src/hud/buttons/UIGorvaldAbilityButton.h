#pragma once
#include "hud/buttons/DragOutButton.h"

class ArenaInputHandler;
class ArenaTeamManager;
class Text;
namespace QvSim
{
class SimWorld;
struct GorvaldAbility;
struct ISimGorvaldAbilityInstanceData;
} // namespace QvSim

// An ability of the local player's Gorvald: dragging it onto the field uses it there.
class UIGorvaldAbilityButton final : public DragOutButton
{
public:
    const QvSim::ISimGorvaldAbilityInstanceData* AbilityData = nullptr; // set by the template, like what follows
    Image* Cooldown = nullptr; // the bright part: it grows like a clock until the ability can be used again
    Text* Price = nullptr;

    bool CanUse() const override;

    void Inject(Container& services) override;

private:
    const QvSim::GorvaldAbility* TryGetAbility() const;
    bool IsGorvaldAlive() const;
    bool LacksSlugs() const; // which it would send
    void Refresh() override;
    bool CanStillDrop() const override { return IsGorvaldAlive(); }
    std::string Explain() const override;
    std::string ExplainDrop(Vector2 screen) const override;
    ItemInBattle About() const override;

    ArenaTeamManager* _teams = nullptr;
    ArenaInputHandler* _input = nullptr;
    QvSim::SimWorld* _world = nullptr;
};

UIGorvaldAbilityButton& AddGorvaldAbilityButton(SceneObject& row, const QvSim::ISimGorvaldAbilityInstanceData& ability);
