#pragma once
#include "data/DesignRecords.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class IHubFocusable;
class NavPanel;
class ScrollArea;
class UIChooseLoadoutPanel;

// The stages of an island. A press leads into the battle, by way of the loadout while something is missing there.
class UIIsland final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Screen = nullptr; // set by the template, like what follows
    ScrollArea* Stages = nullptr;
    NavPanel* Loadout = nullptr;
    UIChooseLoadoutPanel* ChooseLoadout = nullptr;

    void Show(const Data::IslandData& island, IHubFocusable* focusable = nullptr);

    void Inject(Container& services) override;

private:
    SceneObject* AddStages(const Data::IslandData& island); // gives the last one that can be played
    void ScrollTo(const SceneObject& stage);
    Task<> Press(std::string levelId);
    Task<> Launch(std::string levelId);
    void AskForLoadout(const std::string& levelId);
    void Clear();

    Container* _services = nullptr;
    IHubFocusable* _focusable = nullptr;
};

// Closed.
UIIsland& AddIslandScreen(SceneObject& canvas, NavPanel& loadout, UIChooseLoadoutPanel& chooseLoadout);
