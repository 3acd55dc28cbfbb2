/*
 * Keeps a group of tabs in step with one active tab. Tabs join their container when enabled and
 * leave when disabled, so Inject must have found it by then. Tab and container call each other on
 * activation, and each returns early once its own state matches, which ends the recursion.
 */
#include "look/tabs/SimpleUITab.h"

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/tabs/TabFace.h"

void SimpleUITab::Inject(Container&)
{
    Button->OnPress.Subscribe([this] { Activate(); }).AddTo(*this);
    _container = Object().GetAbove<SimpleUITabContainer>();
}

void SimpleUITab::Configure(SceneObject& content, const std::string& label)
{
    Content = &content;
    Text->Set(label);
    content.SetActive(_isActive);
}

void SimpleUITab::OnEnable()
{
    _container->AddTab(*this);
}

void SimpleUITab::OnDisable()
{
    _container->RemoveTab(*this);
}

void SimpleUITab::Activate()
{
    if (_isActive)
        return;
    // Set before the container is told: SetTabActive calls Activate again, and that call has to
    // return at once.
    _isActive = true;
    _container->SetTabActive(*this);
    Show(true);
}

void SimpleUITab::Deactivate()
{
    _isActive = false;
    Show(false);
}

void SimpleUITab::Show(bool isActive)
{
    TabFace::Show(Button, isActive);
    if (Content)
        Content->SetActive(isActive);
}

void SimpleUITabContainer::AddTab(SimpleUITab& tab)
{
    if (std::ranges::find(_availableTabs, &tab) != _availableTabs.end())
        return;
    _availableTabs.push_back(&tab);
    // Tabs that join ahead of a set DefaultTab stay closed; none opens until that one joins or
    // another is activated.
    if (!_activeTab && (!DefaultTab || DefaultTab == &tab))
        SetTabActive(tab);
    else
        tab.Deactivate();
}

void SimpleUITabContainer::RemoveTab(SimpleUITab& tab)
{
    std::erase(_availableTabs, &tab);
    tab.Deactivate();
    if (_activeTab != &tab)
        return;
    _activeTab = nullptr;
    // A null DefaultTab is not in the list, so the earliest tab still there takes over.
    if (std::ranges::find(_availableTabs, DefaultTab) != _availableTabs.end())
        SetTabActive(*DefaultTab);
    else if (!_availableTabs.empty())
        SetTabActive(*_availableTabs.front());
}

void SimpleUITabContainer::SetTabActive(SimpleUITab& tab)
{
    if (&tab == _activeTab)
        return;
    SimpleUITab* before = std::exchange(_activeTab, &tab);
    if (before)
        before->Deactivate();
    tab.Activate();
}

std::vector<SimpleUITab*> SimpleUITabContainer::AvailableTabs(const SimpleUITab* excluding) const
{
    std::vector<SimpleUITab*> others = _availableTabs;
    std::erase(others, excluding);
    return others;
}
