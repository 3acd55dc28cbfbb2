#pragma once
#include "data/DesignRecords.h"
#include "encounters/ISceneManager.h"
#include "engine/scene/Component.h"
#include "reactive/ReactiveProperty.h"

class IHubFocusable;
class LocalProfile;
class MPGameSession;
class MPGameSessionManager;
class NavPanel;
class ScrollArea;
class WayIntoStage;
namespace Data
{
struct QvDataLibrary;
}

// The stages of an island, and the way on to the next one.
class UIIsland final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Screen = nullptr; // set by the template, like what follows
    ScrollArea* Stages = nullptr;
    SceneObject* Next = nullptr;                   // for the way on
    SceneObject* ClientMultiplayerPanel = nullptr; // in place of the stages for who follows the host of a party

    std::string NewlyWon; // the level that gets its tick while one looks on, the next time its stages are shown

    void Show(const Data::IslandData& island, IHubFocusable* focusable = nullptr);

    void Inject(Container& services) override;
    void Update() override;

private:
    bool MayBeOn(const Data::IslandData& island) const;
    void ShowStages();
    SceneObject* AddStages(); // gives the last one that can be played
    void Celebrate(const SceneObject& stage);
    void PlaceStages();
    void ShowWayOn();
    void FollowParty(const MPGameSession* session);
    void Clear();

    const MPGameSessionManager* _sessions = nullptr;
    const LocalProfile* _profile = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    WayIntoStage* _way = nullptr;
    ReactiveProperty<MainMenuTab>* _room = nullptr; // of home
    const Data::IslandData* _island = nullptr;
    IHubFocusable* _focusable = nullptr;
    Handle<SceneObject> _lastReached; // the last stage that can be played
    float _widthOfPlace = 0;          // for which the stages were placed
};

// Closed.
UIIsland& AddIslandScreen(SceneObject& canvas, NavPanel& loadout);
