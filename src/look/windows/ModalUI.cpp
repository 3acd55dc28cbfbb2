#include "look/windows/ModalUI.h"

#include <algorithm>

unsigned ModalUI::NextNumber()
{
    static unsigned last = 0;
    return ++last;
}

void ModalUI::AddToModalList(IModalUI& element)
{
    _modals.push_back({&element, NextNumber()});
    _count.Set(ModalCount());
}

void ModalUI::RemoveFromModalList(const IModalUI& element)
{
    const auto found = std::ranges::find(_modals, &element, &Open::Who);
    if (found == _modals.end())
        return;
    _modals.erase(found);
    _count.Set(ModalCount());
}

void ModalUI::RemoveTopModal()
{
    if (_modals.empty())
        return;
    IModalUI& top = *_modals.back().Who;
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
