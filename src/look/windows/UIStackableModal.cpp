#include "look/windows/UIStackableModal.h"

#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"

#include <algorithm>

void UIStackableModal::Inject(Container& services)
{
    _keyboard = &services.Get<Keyboard>();
}

void UIStackableModal::Show()
{
    _stack.push_back(this);
}

void UIStackableModal::Hide()
{
    if (const auto found = std::ranges::find(_stack, this); found != _stack.end())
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
    _isMeant = IsTopModal() && _keyboard->WentDown(Key::Escape);
}

void UIStackableModal::LateUpdate()
{
    if (_isMeant)
        DismissFromEscape();
}

void UIStackableModal::OnDestroy()
{
    std::erase(_stack, this);
}
