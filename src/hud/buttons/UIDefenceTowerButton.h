#pragma once
#include "hud/buttons/DragOutButton.h"

class ArenaTeamManager;
class Text;
namespace QvSim
{
struct ISimBuildingInstanceData;
}

// A defence tower of the local player's loadout: dragging it onto one of the player's free slots builds it there.
class UIDefenceTowerButton final : public DragOutButton
{
public:
    const QvSim::ISimBuildingInstanceData* BuildingInstance = nullptr; // set by the template, like the next one
    Text* Price = nullptr;

    bool CanUse() const override { return true; } // the energy may come in on the way

    void Inject(Container& services) override;

private:
    void Refresh() override;
    std::string Explain() const override;
    ItemInBattle About() const override;

    ArenaTeamManager* _teams = nullptr;
};

UIDefenceTowerButton& AddDefenceTowerButton(SceneObject& column, const QvSim::ISimBuildingInstanceData& building,
                                            const Color& owner);
