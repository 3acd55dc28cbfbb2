#pragma once
#include "engine/scene/Component.h"
#include "reactive/ReactiveProperty.h"

class Button;

// Whether the developers' tools are shown. Only a game that was started for developers binds it, as
// ReactiveProperty<DevModeState>: in any other, the tools are not even built.
struct DevModeState {
    bool IsDevMode = false;
    bool operator==(const DevModeState&) const = default;
};
bool IsForDevelopers(Container& services);

// Shows its object while developer mode is on. The object must start active.
class DebugUIComponent final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;

private:
    const ReadOnlyReactiveProperty<DevModeState>* _devMode = nullptr;
};

class DebugUIToggleDevMode final : public Component
{
public:
    Button* ButtonToggle = nullptr; // set by the template

    void ToggleDevMode();

    void Inject(Container& services) override;

private:
    const ReactiveProperty<DevModeState>* _devMode = nullptr;
};
