#pragma once
#include "engine/scene/Component.h"
#include "online/services/ServiceRecords.h"
#include "reactive/Task.h"

class Button;
class Clock;
class FrameWaits;
class LobbyController;
class ModalUI;
class MPPartyService;
class ObservableMultiplayerStatus;
class Text;

// The ways into a party: join the next best, or one from the list of places where somebody waits, host one, or follow a
// friend's code.
class UILobbyController final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Button* QuickJoinButton = nullptr; // set by the template, like what follows
    Button* HostButton = nullptr;
    Button* JoinFriendButton = nullptr;
    Button* LobbyRefreshButton = nullptr;
    SceneObject* LobbyListContainer = nullptr;
    Text* LobbyListEmptyText = nullptr;
    SceneObject* Line = nullptr;        // above the list
    SceneObject* MissingTeam = nullptr; // in place of both while the player has no team that could fight
    LobbyController* Lobbies = nullptr;
    ObservableMultiplayerStatus* Availability = nullptr;

    void Inject(Container& services) override;
    void OnEnable() override; // the list is made anew, unless that was just now
    void Update() override;   // asks now and then who has come or gone, unseen

private:
    struct WaitingHost {
        std::string Place;
        std::string Name;
        auto operator<=>(const WaitingHost&) const = default;
    };
    void RefreshLobby(bool hasAsked);
    Task<> RefreshLobbyList(Task<std::optional<std::vector<Lobby>>> search);
    Task<> JoinPlace(Handle<Button> row, std::string island);
    void CreateLobbyListUI(const std::vector<WaitingHost>& hosts);
    void ShowEmpty(const char* words);

    Container* _services = nullptr;
    FrameWaits* _frames = nullptr;
    const Clock* _clock = nullptr;
    const ModalUI* _modals = nullptr;
    MPPartyService* _party = nullptr;
    std::optional<std::vector<WaitingHost>> _hosts; // as the list shows them, sorted
    float _secondsToLook = 0;
};

// Fills the parent.
UILobbyController& AddLobbyScreen(SceneObject& parent, LobbyController& lobbies, ObservableMultiplayerStatus& status);
