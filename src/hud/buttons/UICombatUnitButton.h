#pragma once
#include "hud/buttons/DragOutButton.h"

class ArenaTeamManager;
class Text;
class UISpawnSlugGroup;
namespace QvSim
{
struct ISimSlugInstanceData;
}

// One slug kind of the local player: how many are trained and wait, and how far the next one is. Dragging it onto the
// field sends them there, a tap offers to train more.
class UICombatUnitButton final : public DragOutButton
{
public:
    const QvSim::ISimSlugInstanceData* SlugInstance = nullptr; // set by the template, like what follows
    UISpawnSlugGroup* Group = nullptr;
    Text* TextQueued = nullptr;
    SceneObject* UnitBuildMaxed = nullptr; // seen while no more fit into the pen
    SceneObject* ProgressBarRoot = nullptr;
    Image* ProgressBar = nullptr;

    bool CanUse() const override { return _count > 0; }

    void Inject(Container& services) override;
    void OnPointerPress(const PointerEvent& event) override;

private:
    void Refresh() override;
    std::string Explain() const override;
    std::string ExplainDrop(Vector2 screen) const override;
    ItemInBattle About() const override;

    ArenaTeamManager* _teams = nullptr;
    int _count = 0;
};

UICombatUnitButton& AddCombatUnitButton(SceneObject& row, const QvSim::ISimSlugInstanceData& slug, const Color& owner,
                                        UISpawnSlugGroup& group);
