#pragma once
#include "look/windows/OpenList.h"
#include "reactive/ReactiveProperty.h"

// What is open above the screens of one scene.
class ModalUI
{
public:
    ModalUI() = default;
    ~ModalUI();
    ModalUI(const ModalUI&) = delete;

    int ModalCount() const { return OpenList::Count(this); }
    const ReadOnlyReactiveProperty<int>& ModalCountObservable() const { return _count; }

    void AddToModalList(IModalUI& element);
    void RemoveFromModalList(const IModalUI& element); // the first entry of it, if there is one
    bool IsTopModal(const IModalUI& element) const { return OpenList::Last(this) == &element; }
    void RemoveTopModal(); // closes it, if it may be closed now
    void RemoveAllModals();

private:
    ReactiveProperty<int> _count;
};
