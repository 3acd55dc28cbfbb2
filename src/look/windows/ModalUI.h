#pragma once
#include "reactive/ReactiveProperty.h"

#include <vector>

// What is open above a screen, and can close itself.
class IModalUI
{
public:
    virtual ~IModalUI() = default;
    virtual void DismissModal() = 0; // also leaves the list
};

// What is open above the screens of a scene, in the order in which it was opened: Escape closes the last one first.
// UIStackableModals stand in the same order. It owns none of them; who ends leaves the list before.
class ModalUI
{
public:
    static unsigned NextNumber(); // for what opens now, of all kinds and scenes

    unsigned TopNumber() const { return _modals.empty() ? 0 : _modals.back().Number; }
    int ModalCount() const { return static_cast<int>(_modals.size()); }
    const ReadOnlyReactiveProperty<int>& ModalCountObservable() const { return _count; }

    void AddToModalList(IModalUI& element);
    void RemoveFromModalList(const IModalUI& element); // the first entry of it, if there is one
    bool IsTopModal(const IModalUI& element) const { return !_modals.empty() && _modals.back().Who == &element; }
    void RemoveTopModal(); // closes it
    void RemoveAllModals();

private:
    struct Open {
        IModalUI* Who;
        unsigned Number;
    };
    std::vector<Open> _modals;
    ReactiveProperty<int> _count;
};
