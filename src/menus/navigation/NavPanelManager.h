#pragma once
#include "engine/container/Injectable.h"
#include "look/windows/UIEscapeController.h"
#include "reactive/ReactiveProperty.h"

#include <vector>

class ModalUI;
class NavPanel;

// The screens through which the player has gone, the main one at the bottom. Who goes on to one that is among them
// comes back to it.
class NavPanelManager final : public Injectable, public IBackNavigation
{
public:
    void Begin(NavPanel& mainPanel); // once

    const ReadOnlyReactiveProperty<NavPanel*>& ActivePanel() const { return _activePanel; }
    bool AtRoot() const { return _panelStack.size() < 2; }
    NavPanel* GetActivePanel() const { return AtRoot() ? nullptr : _panelStack.back(); } // above the main one

    void PushActiveNavPanel(NavPanel& panel);
    void PullActivePanel(); // nothing at the main one
    void TellTitle(const NavPanel& renamed);

    bool CanGoBack() const override;
    void GoBack() override { PullActivePanel(); }

    void Inject(Container& services) override;

private:
    void SetActivePanel(NavPanel& panel);

    ModalUI* _modals = nullptr;
    std::vector<NavPanel*> _panelStack;
    ReactiveProperty<NavPanel*> _activePanel;
};
