#pragma once
#include "engine/draw/Picture.h"
#include "engine/scene/Component.h"
#include "look/Build.h"
#include "reactive/Event.h"
#include "reactive/ReactiveProperty.h"

class NavPanelManager;

// One of the menu's screens. They lie on each other, and the top one is shown: its title in the bar above it, and
// buttons to the screens that it is connected with.
class NavPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    static constexpr float Top = 116; // what the row with the title takes

    std::string Title, Subtitle; // set by the template, like what follows; the title also before it is shown
    Ribbon TitleRibbon = Ribbon::Dusk;
    std::vector<const NavPanel*> ConnectedPanels;
    bool ShowTab = true;                              // the title
    float TitleLeft = Look::Margin * 2 + Look::Thumb; // beside the way back
    float ButtonsLeft = Look::Margin;
    SceneObject* Content = nullptr; // clear of notches
    Image* Background = nullptr;

    void Show();  // above the one that is shown now
    void Leave(); // back to the one below, if this one is shown
    bool IsShown() const { return Object().IsSwitchedOn(); }
    void SetPicture(PicturePtr picture); // behind all that it shows

    // By the manager alone.
    void Activate();
    void Hide(); // another one lies on it
    void Deactivate();

    // While the way back is blocked, only the screen itself leads on.
    void BlockBack() { _blocksBack.Set(true); }
    void AllowBack() { _blocksBack.Set(false); }
    const ReadOnlyReactiveProperty<bool>& BlockBackButton() const { return _blocksBack; }

    Event<> OnActivated;   // also when the player comes back to it
    Event<> OnDeactivated; // when it was left, not when another one hides it

    void Inject(Container& services) override;
    void Update() override;

private:
    NavPanelManager* _manager = nullptr;
    ReactiveProperty<bool> _blocksBack;
};

NavPanel& AddNavPanel(SceneObject& canvas, std::string name, std::string title = {}); // closed
