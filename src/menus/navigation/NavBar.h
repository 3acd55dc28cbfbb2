#pragma once
#include "engine/scene/Component.h"
#include "reactive/Disposable.h"

class Button;
class NavPanel;
class NavPanelManager;

// Above all screens: the title of the one that is shown, the way back, and buttons to other screens.
class NavBar final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SceneObject* Buttons = nullptr; // set by the template

    void Inject(Container& services) override;

private:
    void Show(const NavPanel* panel);
    void ShowTitle(const NavPanel* panel);

    SceneObject* _title = nullptr;
};

// Leads to a screen from those that are connected with it.
class NavBarButton final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    NavPanel* MyPanel = nullptr; // set by the template, like what follows
    Button* MyButton = nullptr;
    bool EnableIfNoPanel = true; // at the main screen

    void Inject(Container& services) override;

private:
    bool IsDue(const NavPanelManager& manager) const;
};

// Closes what is open above the screen, or else leads one screen back.
class NavBackButton final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Button* MyButton = nullptr; // set by the template

    void Inject(Container& services) override;
    void OnDestroy() override { _blocking.Dispose(); }

private:
    Disposable _blocking; // follows whether the shown screen blocks the way
};

NavBar& AddNavBar(SceneObject& canvas);
Button& AddNavBarButton(NavBar& bar, const char* name, const char* picture, float width,
                        NavPanel& panel); // sign over word
