#pragma once
#include "engine/ui/UIRect.h"
#include "reactive/Event.h"

#include <vector>

class Button;

// Opens its content in a tabbed panel.
class UITabButton final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    ::Button* Button = nullptr; // set by the template, like the next one
    UIRect* ContentRoot = nullptr;
    Event<UITabButton&> OnPressedTab;

    void Awake() override;
};

// Shows the content of one of its tabs at a time.
class UITabbedPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    std::vector<UITabButton*> TabButtons; // set by the template, like what follows
    UIRect* Viewport = nullptr;           // the contents come there
    UITabButton* DefaultTab = nullptr;    // none: the first
    bool SwitchToTabOnStart = true;
    Event<UITabButton&> OnTabBecameActive;

    void ShowTab(UITabButton& tab);

    void Awake() override { Init(); }

private:
    void Init(); // once

    UITabButton* _currentTab = nullptr;
    bool _initd = false;
};
