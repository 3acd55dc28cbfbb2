#pragma once
#include "data/DesignRecords.h"
#include "engine/scene/Component.h"
#include "look/windows/ModalUI.h"
#include "reactive/Task.h"

#include <functional>

class Button;
class IHubFocusable;
class Image;
class SimpleUIErrorModal;
class Text;
class UIIsland;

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
    SimpleUIErrorModal* Message = nullptr;
    std::vector<SceneObject*> HiddenMeanwhile;
    // Each opens a party for an island, and tells whether there is one now. Empty: there are no parties yet.
    std::function<Task<bool>(std::string islandId)> CreateLobby, JoinRandomLobby;

    void ConfigureAndShow(const Data::IslandData& island, IHubFocusable* focusable = nullptr);
    void DismissModal() override;

    void Inject(Container& services) override;
    void OnDestroy() override { _modals->RemoveFromModalList(*this); }

private:
    Task<> OpenParty(const std::function<Task<bool>(std::string islandId)>& open, std::string context);
    void DisplayLevels(const std::string& context);

    Container* _services = nullptr;
    ModalUI* _modals = nullptr;
    const Data::IslandData* _island = nullptr;
    IHubFocusable* _focusable = nullptr;
};

UIPostcardModal& AddPostcardModal(SceneObject& canvas, UIIsland& island); // closed
