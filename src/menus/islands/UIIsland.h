#pragma once
#include "data/DesignRecords.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class IHubFocusable;
class MPGameSession;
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
    SceneObject* Next = nullptr; // for the way to the next island
    NavPanel* Loadout = nullptr;
    UIChooseLoadoutPanel* ChooseLoadout = nullptr;
    SceneObject* ClientMultiplayerPanel = nullptr; // in place of the stages for who follows the host of a party

    std::string NewlyWon; // the level that gets its tick while one looks on, the next time its stages are shown

    void Show(const Data::IslandData& island, IHubFocusable* focusable = nullptr);

    void Inject(Container& services) override;

private:
    bool MayBeOn(const Data::IslandData& island) const;
    void ShowStages();
    SceneObject* AddStages(); // gives the last one that can be played
    void Celebrate(const SceneObject& stage);
    void PlaceStages(const SceneObject* lastReached);
    void ShowNextIsland();
    Task<> Press(std::string levelId);
    Task<> Launch(std::string levelId);
    void AskForLoadout(const std::string& levelId);
    void FollowParty(const MPGameSession* session);
    void Clear();

    Container* _services = nullptr;
    const Data::IslandData* _island = nullptr;
    IHubFocusable* _focusable = nullptr;
    Task<> _leadingOn; // into the battle of the stage that was pressed
};

// Closed.
UIIsland& AddIslandScreen(SceneObject& canvas, NavPanel& loadout, UIChooseLoadoutPanel& chooseLoadout);
