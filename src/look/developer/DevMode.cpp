/*
 * Shows or hides developers' tools by one shared DevModeState, which the toggle sets and the
 * components follow.
 */
#include "look/developer/DevMode.h"

#include "engine/container/Container.h"
#include "engine/ui/Button.h"

bool IsForDevelopers(Container& services)
{
    // Asks whether the state is bound, not whether the mode is on.
    return services.Find<const ReadOnlyReactiveProperty<DevModeState>>() != nullptr;
}

void DebugUIComponent::Inject(Container& services)
{
    _devMode = &services.Get<const ReadOnlyReactiveProperty<DevModeState>>();
}

void DebugUIComponent::Awake()
{
    _devMode->Subscribe([this](DevModeState mode) { Object().SetActive(mode.IsDevMode); }).AddTo(*this);
}

void DebugUIToggleDevMode::Inject(Container& services)
{
    _devMode = &services.Get<ReactiveProperty<DevModeState>>();
    ButtonToggle->OnPress.Subscribe([this] { ToggleDevMode(); }).AddTo(*this);
}

void DebugUIToggleDevMode::ToggleDevMode()
{
    // Builds a new state from the flag alone, so a field added to DevModeState would go back to
    // its default here.
    _devMode->Set({!_devMode->Value().IsDevMode});
}
