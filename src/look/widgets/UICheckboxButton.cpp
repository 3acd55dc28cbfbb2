/*
 * Flips a checkbox at each press and shows one of two objects for it; the first Show in Inject
 * publishes nothing.
 */
#include "look/widgets/UICheckboxButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

void UICheckboxButton::Inject(Container&)
{
    Button->OnPress.Subscribe([this] { SetIsChecked(!Checked); });
    Show();
}

void UICheckboxButton::SetIsChecked(bool isChecked)
{
    Checked = isChecked;
    Show();
    OnToggled.Publish(isChecked);
}

void UICheckboxButton::Show() const
{
    EmptyCheckboxComp->SetActive(!Checked);
    CheckedCheckboxComp->SetActive(Checked);
}
