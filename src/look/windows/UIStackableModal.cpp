#include "look/windows/UIStackableModal.h"

#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "look/Build.h"
#include "look/windows/ModalUI.h"

void UIStackableModal::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
    _modalUI = services.Find<ModalUI>();
}

void UIStackableModal::Show()
{
    OpenList::Add(*this, &Stack);
}

void UIStackableModal::Hide()
{
    OpenList::Remove(*this, &Stack);
}

void UIStackableModal::DismissFromEscape()
{
    if (!IsTopModal())
        return;
    PlaySound(Object(), "back");
    Hide();
}

// Who is on top is settled before anybody hides: one press closes one panel.
void UIStackableModal::Update()
{
    _isMeant = IsTopModal() && _keyboard->WentUp(Key::Escape) && (!_modalUI || IsOpenAbove(*_modalUI));
}

void UIStackableModal::LateUpdate()
{
    if (_isMeant)
        DismissFromEscape();
}

void UIStackableModal::OnDestroy()
{
    while (OpenList::Remove(*this, &Stack))
        continue;
}
