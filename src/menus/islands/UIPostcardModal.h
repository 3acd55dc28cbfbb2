#pragma once
#include "data/DesignRecords.h"
#include "engine/scene/Component.h"
#include "look/windows/ModalUI.h"
#include "reactive/Task.h"

class Button;
class FrameWaits;
class IHubFocusable;
class IMenuAnalytics;
class Image;
class LobbyController;
class LocalProfile;
class MPGameSession;
class MPGameSessionManager;
class MenuAssetLibrary;
class Text;
class UIIsland;
namespace Data
{
struct QvDataLibrary;
}

// An island at a glance, and the ways to play there: alone, as the leader of a party, or in somebody else's.
class UIPostcardModal final : public Component, public IModalUI
{
public:
    static constexpr bool NeedsRect = true;

    Image* PostcardImage = nullptr; // set by the template, like what follows
    std::vector<Text*> IslandName;  // once for each side of its outline
    Text* IslandState = nullptr;
    Button* PlaySoloButton = nullptr;
    Button* LeadPartyButton = nullptr;
    Button* JoinPartyButton = nullptr;
    UIIsland* Island = nullptr;
    Text* LeadPartyText = nullptr;
    Text* MissingText = nullptr; // what opens a locked island; its container is the parent
    LobbyController* Lobbies = nullptr;
    std::vector<SceneObject*> HiddenMeanwhile;

    void ConfigureAndShow(const Data::IslandData& island, IHubFocusable* focusable = nullptr);
    void DismissModal() override;

    void Inject(Container& services) override;
    void OnDestroy() override;

private:
    void UpdateButtons(const MPGameSession* session);
    Task<> CreateLobby();
    Task<> JoinRandomLobby();
    Task<> EnterParty(Task<bool> search, std::string context);
    void DisplayLevels(const std::string& context);

    const MPGameSessionManager* _sessions = nullptr;
    const LocalProfile* _profile = nullptr;
    const MenuAssetLibrary* _pictures = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    FrameWaits* _frames = nullptr;
    IMenuAnalytics* _analytics = nullptr;
    ModalUI* _modals = nullptr;
    const Data::IslandData* _island = nullptr;
    IHubFocusable* _focusable = nullptr;
    bool _isUnlocked = false;
    Disposable _session; // while it is shown
};

UIPostcardModal& AddPostcardModal(SceneObject& canvas, UIIsland& island); // closed
