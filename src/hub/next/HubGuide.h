#pragma once
#include "encounters/ISceneManager.h"
#include "encounters/NextStep.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"
#include "menus/party/HostsWay.h"
#include "reactive/ReactiveProperty.h"

class CavernHubController;
class LobbyController;
class MPGameSessionManager;
class MPLobbyService;
class Place;
class ProfileInterface;
class UIIsland;
class WayIntoStage;

// Shows what is next: on the green plate in the corner, which leads there, and by a ring and an arrow at the same thing
// on the map.
class HubGuide final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    const CavernHubController* Hub = nullptr; // set by the template

    static constexpr Vector2 ArrowSize{0.58f, 0.8f};                    // in tiles, with its hops
    const SceneObject* ArrowPlace() const { return _arrowPlace.Get(); } // its lower end; none while nothing is marked
    void LowerArrow(float tiles);                                       // from where it belongs

    void Inject(Container& services) override;
    void OnEnable() override { Show(); } // something may have been opened in another room
    void Update() override;

private:
    void Show();
    void ShowWayBack();                  // to whose game had ended in the middle of a battle with a friend
    void ShowHostsStage();               // to who follows the leader of a party
    void ShowStages(const Place& place); // to the leader himself
    void ShowStage(const Place& place, const std::string& levelId);
    void ShowZone(const Place& place, const std::string& zoneId);
    void ShowStory(const Place& place, const std::string& story);
    void ShowCavern(const std::string& cavernId);
    void ShowFriends();                                   // to who has won all that is open
    void Mark(SceneObject* thing, float arrowAt = 1.04f); // of its height; nothing, if this place has none

    const MPLobbyService* _lobbies = nullptr;
    LobbyController* _ways = nullptr; // into parties
    HostsWay _hostsWay = HostsWay::Choosing;
    bool _canMeetFriends = false;
    const Data::QvDataLibrary* _library = nullptr;
    ILocalProfile* _player = nullptr;
    ProfileInterface* _operations = nullptr;
    const MPGameSessionManager* _parties = nullptr;
    UIIsland* _stages = nullptr;
    WayIntoStage* _way = nullptr;
    ReactiveProperty<MainMenuTab>* _room = nullptr;
    Handle<SceneObject> _mark, _arrowPlace;
    Vector3 _arrowBelongs;
};

HubGuide& AddHubGuide(SceneObject& room, const CavernHubController& hub);
