#include "look/windows/ModalUI.h"

ModalUI::~ModalUI()
{
    while (IModalUI* left = OpenList::Last(this))
        OpenList::Remove(*left, this);
}

void ModalUI::AddToModalList(IModalUI& element)
{
    OpenList::Add(element, this);
    _count.Set(ModalCount());
}

void ModalUI::RemoveFromModalList(const IModalUI& element)
{
    if (OpenList::Remove(element, this))
        _count.Set(ModalCount());
}

void ModalUI::RemoveTopModal()
{
    IModalUI* top = OpenList::Last(this);
    if (!top)
        return;
    const bool mayGo = top->MayDismissModal();
    const int before = ModalCount();
    top->DismissModal();
    if (mayGo && ModalCount() == before)
        RemoveFromModalList(*top);
}

void ModalUI::RemoveAllModals()
{
    while (ModalCount() > 0 && OpenList::Last(this)->MayDismissModal())
        RemoveTopModal();
}
