#pragma once
#include "engine/scene/Component.h"

class Button;
class Container;
class MPCommunicator;
class MPPartyService;
class PlayerCommunicatorDirectory;
class Text;
class UIOpponentInfoPanel;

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
    Button* GoOnButton = nullptr; // leads to the stages, or to the one that the host has chosen

    void Inject(Container& services) override;

private:
    void Watch(MPCommunicator& player);
    void UpdateUI();
    void UpdateRoomCode(bool isShown);
    void ShowPlayers(const MPCommunicator& own);
    void GoOn();

    Container* _services = nullptr;
    MPPartyService* _party = nullptr;
    PlayerCommunicatorDirectory* _players = nullptr;
};

UIPartyStatusPanel& AddPartyStatusPanel(SceneObject& parent); // fills it
// The same in a line above a screen, for a host who looks for a stage.
UIPartyStatusPanel& AddPartySign(SceneObject& screen);
