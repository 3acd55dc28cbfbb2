#include "look/windows/UIEscapeController.h"

#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "look/windows/ModalUI.h"

void UIEscapeController::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
    _modalUI = &services.Get<ModalUI>();
    _navigation = &services.Get<IBackNavigation>();
}

void UIEscapeController::Update()
{
    if (!_keyboard->WentUp(Key::Escape))
        return;
    if (_modalUI->ModalCount() > 0)
        _modalUI->RemoveTopModal();
    else if (_navigation->CanGoBack())
        _navigation->GoBack();
}
