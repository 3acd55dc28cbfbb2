/*
 * Awake switches the object off when Url is empty; otherwise a press on its Button shows Window
 * with the address.
 */
#include "spare/look/UIExternalURLButton.h"

#include "engine/ui/Button.h"
#include "spare/look/UISimpleURLWindow.h"

void UIExternalURLButton::Inject(Container&)
{
    Object().Get<Button>()->OnPress.Subscribe([this] {
        Window->Show("Come and talk", "Meet other players, ask them for help and tell us your ideas.", Url);
    });
}

void UIExternalURLButton::Awake()
{
    Object().SetActive(!Url.empty());
}
