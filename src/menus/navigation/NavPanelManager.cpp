#include "menus/navigation/NavPanelManager.h"

#include "engine/container/Container.h"
#include "look/windows/ModalUI.h"
#include "menus/navigation/NavPanel.h"

#include <algorithm>

void NavPanelManager::Inject(Container& services)
{
    _modals = &services.Get<ModalUI>();
}

void NavPanelManager::Begin(NavPanel& mainPanel)
{
    PushActiveNavPanel(mainPanel);
}

void NavPanelManager::PushActiveNavPanel(NavPanel& panel)
{
    const auto place = std::ranges::find(_panelStack, &panel);
    if (place == _panelStack.end())
        _panelStack.push_back(&panel);
    else
        _panelStack.erase(place + 1, _panelStack.end());
    SetActivePanel(panel);
}

void NavPanelManager::PullActivePanel()
{
    if (AtRoot())
        return;
    _panelStack.pop_back();
    SetActivePanel(*_panelStack.back());
}

void NavPanelManager::SetActivePanel(NavPanel& panel)
{
    NavPanel* before = _activePanel.Value();
    if (before && before != &panel) {
        if (std::ranges::find(_panelStack, before) != _panelStack.end())
            before->Hide();
        else
            before->Deactivate();
    }
    _modals->RemoveAllModals();
    panel.Activate();
    if (before == &panel)
        _activePanel.Notify();
    else
        _activePanel.Set(&panel);
}

void NavPanelManager::TellTitle(const NavPanel& renamed)
{
    if (_activePanel.Value() == &renamed)
        _activePanel.Notify();
}

bool NavPanelManager::CanGoBack() const
{
    return !AtRoot() && !_panelStack.back()->BlockBackButton().Value();
}
