#include "look/windows/UIEscapeController.h"

#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "look/Build.h"
#include "look/windows/ModalUI.h"
#include "look/windows/UIStackableModal.h"

void UIEscapeController::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
    _modalUI = &services.Get<ModalUI>();
    _navigation = &services.Get<IBackNavigation>();
}

void UIEscapeController::Update()
{
    _isMeant = _keyboard->WentUp(Key::Escape) && !UIStackableModal::IsOpenAbove(*_modalUI);
}

void UIEscapeController::LateUpdate()
{
    if (!_isMeant)
        return;
    const bool closesWindow = _modalUI->ModalCount() > 0;
    if (!closesWindow && !_navigation->CanGoBack())
        return;
    PlaySound(Object(), "back");
    if (closesWindow)
        _modalUI->RemoveTopModal();
    else
        _navigation->GoBack();
}
