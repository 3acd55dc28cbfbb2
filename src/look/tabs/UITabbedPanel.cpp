/*
 * Switches a panel between the contents of its tabs: a tab button publishes its press, and the
 * panel hides the old content, shows the new and then publishes the change.
 */
#include "look/tabs/UITabbedPanel.h"

#include "engine/ui/Button.h"
#include "look/tabs/TabFace.h"

void UITabButton::Awake()
{
    Button->OnPress.Subscribe([this] { OnPressedTab.Publish(*this); }).AddTo(*this);
}

void UITabbedPanel::Init()
{
    // The flag is raised before the work, because ShowTab below calls Init again.
    if (std::exchange(_initd, true))
        return;
    for (UITabButton* tab : TabButtons) {
        tab->OnPressedTab.Subscribe([this](UITabButton& pressed) { ShowTab(pressed); }).AddTo(*this);
        tab->ContentRoot->Object().SetParent(&Viewport->Object(), SceneObject::Keep::WorldPlacement);
        tab->ContentRoot->Object().SetActive(false);
    }
    if (SwitchToTabOnStart && (DefaultTab || !TabButtons.empty()))
        ShowTab(DefaultTab ? *DefaultTab : *TabButtons.front());
}

void UITabbedPanel::ShowTab(UITabButton& tab)
{
    // ShowTab may come before Awake; a later Init would hide the content just opened.
    Init();
    if (&tab == _currentTab)
        return;
    if (_currentTab) {
        _currentTab->ContentRoot->Object().SetActive(false);
        TabFace::Show(_currentTab->Button, false);
    }
    _currentTab = &tab;
    tab.ContentRoot->Object().SetActive(true);
    TabFace::Show(tab.Button, true);
    OnTabBecameActive.Publish(tab);
}
