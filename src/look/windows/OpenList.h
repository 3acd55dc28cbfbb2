#pragma once

// What is open above a screen, and can close itself.
class IModalUI
{
public:
    virtual ~IModalUI() = default;
    virtual void DismissModal() = 0; // also leaves the list
    virtual bool MayDismissModal() const { return true; }
};

// All that is open above the screens of all scenes, the newest last: Escape closes that one. Each entry belongs to
// somebody who answers for it: the ModalUI of a scene, or, for those that lie above every scene, UIStackableModal. The
// list owns none of them; who ends leaves it before.
class OpenList
{
public:
    using Keeper = const void*; // whoever answers for it

    static void Add(IModalUI& element, Keeper keeper);
    static bool Remove(const IModalUI& element, Keeper keeper); // the first entry of it, if there is one
    static IModalUI* Last(Keeper keeper);                       // or none
    static int Count(Keeper keeper);
    static bool IsLater(Keeper one, Keeper other); // whether the last of all that both have belongs to the first
};
