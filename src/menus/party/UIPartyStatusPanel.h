#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

class Button;
class Container;
class LocalProfile;
class LobbyController;
class MPCommunicator;
class MPLobbyService;
class MPPartyService;
class NetworkManager;
class PlayerCommunicatorDirectory;
class Text;
class UIIsland;
class UIOpponentInfoPanel;
namespace Data
{
struct QvDataLibrary;
}

// Where the party stands: whether somebody is still missing, and how a friend finds it; who has come; whether the host
// is ready.
class UIPartyStatusPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    bool ForHostsAlone = false; // set by the template, like what follows
    SceneObject* StatusContainer = nullptr;
    Text* StatusText = nullptr;
    SceneObject* RoomCodeContainer = nullptr;
    Text* RoomCodeText = nullptr;
    UIOpponentInfoPanel* Own = nullptr; // may be missing, like the next ones
    UIOpponentInfoPanel* Other = nullptr;
    SceneObject* Missing = nullptr; // in place of the other one
    Button* LeaveButton = nullptr;
    Button* GoOnButton = nullptr; // leads the host to the stages, and his guest after him, at once or when he sets out

    void Inject(Container& services) override;
    void Update() override; // notices a connection that breaks

private:
    void Watch(MPCommunicator& player);
    void UpdateUI();
    void UpdateRoomCode(bool isShown);
    void ShowPlayers(const MPCommunicator& own);
    const MPCommunicator* FindOther(const MPCommunicator& own) const; // or null
    Task<> GoOn();

    UIIsland* _stages = nullptr; // to go on to
    const LocalProfile* _profile = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    MPLobbyService* _lobbies = nullptr;
    LobbyController* _lobbyController = nullptr;
    MPPartyService* _party = nullptr;
    PlayerCommunicatorDirectory* _players = nullptr;
    const NetworkManager* _network = nullptr;
    bool _hasHostChosen = false;
    bool _isCutOff = false;
};

// Where the party fights: that for which it was made. One that was made for a cavern goes where there is something to
// win.
Data::Record<Data::IslandData> FindPartyIsland(const MPLobbyService& lobbies, const LocalProfile& profile,
                                               const Data::QvDataLibrary& library);

UIPartyStatusPanel& AddPartyStatusPanel(SceneObject& parent); // fills it
// The same in a line above a screen, for a host who looks for a stage.
UIPartyStatusPanel& AddPartySign(SceneObject& screen);
