#include "look/windows/ModalUI.h"

#include <algorithm>

void ModalUI::AddToModalList(IModalUI& element)
{
    _modals.push_back(&element);
    _count.Set(ModalCount());
}

void ModalUI::RemoveFromModalList(const IModalUI& element)
{
    const auto found = std::ranges::find(_modals, &element);
    if (found == _modals.end())
        return;
    _modals.erase(found);
    _count.Set(ModalCount());
}

void ModalUI::RemoveTopModal()
{
    if (_modals.empty())
        return;
    IModalUI& top = *_modals.back();
    const int before = ModalCount();
    top.DismissModal();
    if (ModalCount() == before)
        RemoveFromModalList(top);
}

void ModalUI::RemoveAllModals()
{
    while (!_modals.empty())
        RemoveTopModal();
}
