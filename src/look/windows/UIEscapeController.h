#pragma once
#include "engine/scene/Component.h"

class Keyboard;
class ModalUI;

// The way back through the screens of a menu.
class IBackNavigation
{
public:
    virtual ~IBackNavigation() = default;
    virtual bool CanGoBack() const = 0; // not at the first screen, and the present one lets the player go
    virtual void GoBack() = 0;
};

// When Escape is let go, it closes what was opened last, and with nothing open it goes one screen back.
class UIEscapeController final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;
    void LateUpdate() override;

private:
    Keyboard* _keyboard = nullptr;
    ModalUI* _modalUI = nullptr;
    IBackNavigation* _navigation = nullptr;
    bool _isMeant = false; // by the Escape of this frame, not a UIStackableModal
};
