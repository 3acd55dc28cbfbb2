#pragma once
#include "engine/scene/Component.h"
#include "reactive/Event.h"

class Button;

// A box with a tick in it or none; each press changes it.
class UICheckboxButton final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    ::Button* Button = nullptr;                 // set by the template, like what follows
    SceneObject* EmptyCheckboxComp = nullptr;   // shown while it is not checked
    SceneObject* CheckedCheckboxComp = nullptr; // shown while it is
    bool Checked = false;                       // at first

    Event<bool> OnToggled; // each time it is set, also to the same

    bool IsChecked() const { return Checked; }
    void SetIsChecked(bool isChecked);

    void Inject(Container& services) override;

private:
    void Show() const;
};
