#pragma once
#include "encounters/ISceneManager.h"
#include "look/tabs/UIValueTab.h"
#include "look/windows/UIEscapeController.h"

#include <functional>

class LocalProfile;
class NavBar;
class NavPanel;
class NavPanelManager;
class UIIsland;
namespace Data
{
struct QvDataLibrary;
}

// Home between the battles: a tab for each room, and above them who plays and what they have. Which tab is open is one
// value that any screen may set. The tabs stand beside the main screen, so that they keep their choice when another
// screen hides it.
class HomeMenu final : public Component, public IValueTabContainer<MainMenuTab>, public IBackNavigation
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* Main = nullptr; // set by the template, like what follows
    NavBar* Bar = nullptr;
    UIIsland* Island = nullptr;
    SceneObject* Sea = nullptr; // behind the rooms

    MainMenuTab DefaultValue() const override { return MainMenuTab::Cavern; }
    const ReactiveProperty<MainMenuTab>& ActiveValue() const override { return *_tab; }

    bool CanGoBack() const override;
    void GoBack() override; // a screen, or from another room to the cavern

    void Inject(Container& services) override;
    void Awake() override;
    void Start() override; // opens the island from which the player comes

private:
    void ShowPlaceName();

    const std::string* _islandId = nullptr; // from which the player comes, with the next one; or none
    const std::string* _wonLevelId = nullptr;
    const Data::QvDataLibrary* _library = nullptr;
    const LocalProfile* _profile = nullptr;
    NavPanelManager* _screens = nullptr;
    ReactiveProperty<MainMenuTab>* _tab = nullptr;
};

// `fillCavern` shows the islands in the first room. To open them it finds UIPostcardModal, UIIsland and
// UIChooseLoadoutPanel among the services.
HomeMenu& AddHomeMenu(SceneObject& canvas, const std::function<void(SceneObject& room)>& fillCavern);
