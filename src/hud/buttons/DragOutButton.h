#pragma once
#include "engine/math/Color.h"
#include "engine/ui/PointerHandlers.h"
#include "hud/buttons/ArenaUIShowCardButton.h"

#include <functional>

class ArenaWorldMenus;
class FieldPlates;
class HudHint;
class IFieldCover;
class Image;
class Screen;

// Where the finger is during a drag that began on the button. All other cards count as the button.
enum class HoverStateType { Idle, OverButton, OverWorld };

// A button that is dragged out of the interface onto the battlefield, and does its work where it is let go. Back over
// the cards, the order is stowed: letting go there cancels it. Derived ones say what that means.
class DragOutButton : public Component, public IDragHandler, public IPointerHandler, public IPressHandler
{
public:
    static constexpr bool NeedsRect = true;

    Image* Art = nullptr; // set by the template: takes the colour of the button's state
    HoverStateType HoverState = HoverStateType::Idle;

    virtual bool CanUse() const = 0; // whether a drag may begin

    void Inject(Container& services) override;
    void OnDisable() override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerPress(const PointerEvent& event) override; // a tap only tells how it is used

protected:
    // What the drag does; set in Inject. Places are those of the finger, in pixels.
    struct DragOrders {
        std::function<void(Vector2 screen)> PickedUp; // the finger has left the button
        std::function<void(Vector2 screen)> Dragged;
        std::function<void()> Stowed;                // it is back
        std::function<bool(Vector2 screen)> Dropped; // whether an order came of it
        std::function<void()> Canceled;
    } Orders;

    virtual void Refresh() = 0; // after each step of the battle
    virtual bool CanStillDrop() const { return true; }
    virtual std::string Explain() const = 0; // for who taps it, or drags it in vain
    virtual std::string ExplainDrop(Vector2 /*screen*/) const { return Explain(); } // why nothing came of one there
    virtual ItemInBattle About() const { return {}; }                               // the item that it stands for
    void ShowState(bool isBright);

private:
    HoverStateType FindState(const PointerEvent& event) const;
    void Cancel(); // the drag, if there is one
    void Refuse(const std::string& why) const;
    void Carry(Vector2 finger); // the picture hangs on the finger
    void PutDown();

    const Screen* _screen = nullptr;
    const IFieldCover* _cards = nullptr;
    HudHint* _hint = nullptr;
    FieldPlates* _plates = nullptr;
    ArenaWorldMenus* _menus = nullptr;
    int _pointer = 0; // that drags it
    Handle<SceneObject> _carried;
    bool _isBright = true;
    bool _hasMissed = false; // the latest drag: why stays true, whatever the button could explain by now
};
