#include "look/windows/UIStackableModal.h"

#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "look/windows/ModalUI.h"

#include <algorithm>

void UIStackableModal::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
    _modalUI = services.Find<ModalUI>();
}

void UIStackableModal::Show()
{
    _stack.push_back({this, ModalUI::NextNumber()});
}

void UIStackableModal::Hide()
{
    if (const auto found = std::ranges::find(_stack, this, &Open::Who); found != _stack.end())
        _stack.erase(found);
}

void UIStackableModal::DismissFromEscape()
{
    if (IsTopModal())
        Hide();
}

// Who is on top is settled before anybody hides: one press closes one panel.
void UIStackableModal::Update()
{
    _isMeant = IsTopModal() && _keyboard->WentUp(Key::Escape) && !(_modalUI && _modalUI->TopNumber() > TopNumber());
}

void UIStackableModal::LateUpdate()
{
    if (_isMeant)
        DismissFromEscape();
}

void UIStackableModal::OnDestroy()
{
    std::erase_if(_stack, [this](const Open& open) { return open.Who == this; });
}
