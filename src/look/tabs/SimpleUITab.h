#pragma once
#include "engine/scene/Component.h"

#include <string>
#include <vector>

class Button;
class SimpleUITabContainer;
class Text;

// A tab that joins the nearest container, on its object or above, for as long as it is enabled.
class SimpleUITab final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    ::Button* Button = nullptr;     // set by the template, like what follows
    SceneObject* Content = nullptr; // shown while it is active
    ::Text* Text = nullptr;

    void Configure(SceneObject& content, const std::string& label);
    void Activate();
    void Deactivate();
    bool IsActiveTab() const { return _isActive; }

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Show(bool isActive);

    SimpleUITabContainer* _container = nullptr;
    bool _isActive = false;
};

// Keeps one of its tabs active, the default one where it can.
class SimpleUITabContainer final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    SimpleUITab* DefaultTab = nullptr; // set by the template; may be missing

    void AddTab(SimpleUITab& tab);
    void RemoveTab(SimpleUITab& tab);
    void SetTabActive(SimpleUITab& tab);
    std::vector<SimpleUITab*> AvailableTabs(const SimpleUITab* excluding = nullptr) const; // as they came

private:
    std::vector<SimpleUITab*> _availableTabs;
    SimpleUITab* _activeTab = nullptr;
};
