#pragma once
#include "engine/scene/Component.h"
#include "hud/buttons/SecondPress.h"

class ArenaObservables;
class Button;
class Clock;
class UIDismissableOverlayMarker;
class UIWindow;

// Lets the player go on or give up. The battle stands still while it is open.
class ArenaUIPauseMenu final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    Button* ButtonContinue = nullptr; // set by the template, like what follows
    Button* ButtonForfeit = nullptr;
    UIWindow* Window = nullptr;
    UIDismissableOverlayMarker* DismissMarker = nullptr;
    SceneObject* Help = nullptr;
    SceneObject* Question = nullptr; // whether the player means to give up

    void Show();
    void Continue();

    void Inject(Container& services) override;
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Forfeit();

    ArenaObservables* _observables = nullptr;
    const Clock* _clock = nullptr;
    SecondPress _givingUp;
};

ArenaUIPauseMenu& AddArenaUIPauseMenu(SceneObject& canvas); // closed
