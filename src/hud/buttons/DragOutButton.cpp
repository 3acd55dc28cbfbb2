#include "hud/buttons/DragOutButton.h"

#include "arena/battle/ArenaController.h"
#include "engine/container/Container.h"
#include "engine/ui/Image.h"
#include "hud/parts/HudHint.h"
#include "hud/parts/HudParts.h"

void DragOutButton::Inject(Container& services)
{
    _battle = &services.Get<ArenaController>();
    _hint = services.Find<HudHint>();
}

void DragOutButton::Awake()
{
    _battle->UpdateAppearance().Subscribe([this] { Refresh(); }).AddTo(*this);
}

// Who takes the button away ends the drag.
void DragOutButton::OnDisable()
{
    if (HoverState != HoverStateType::Idle)
        Orders.Canceled();
    HoverState = HoverStateType::Idle;
}

void DragOutButton::OnBeginDrag(const PointerEvent&)
{
    if (!CanUse() || HoverState != HoverStateType::Idle)
        return;
    HoverState = HoverStateType::OverButton;
    if (_hint)
        _hint->Hide();
}

HoverStateType DragOutButton::FindState(const PointerEvent& event) const
{
    return event.IsOver(Object()) ? HoverStateType::OverButton : HoverStateType::OverWorld;
}

void DragOutButton::OnDrag(const PointerEvent& event)
{
    if (HoverState == HoverStateType::Idle)
        return;
    const HoverStateType before = std::exchange(HoverState, FindState(event));
    if (HoverState == HoverStateType::OverButton) {
        if (before != HoverState)
            Orders.Stowed();
    } else if (before != HoverState)
        Orders.PickedUp(event.Position);
    else
        Orders.Dragged(event.Position);
    ShowState(_isBright);
}

void DragOutButton::OnEndDrag(const PointerEvent& event)
{
    if (HoverState == HoverStateType::Idle)
        return;
    HoverState = HoverStateType::Idle;
    if (FindState(event) == HoverStateType::OverWorld && CanStillDrop())
        Orders.Dropped(event.Position);
    else
        Orders.Canceled();
    ShowState(_isBright);
}

void DragOutButton::OnPointerDown(const PointerEvent&)
{
    Object().SetLocalScale({0.93f, 0.93f, 1});
}

void DragOutButton::OnPointerUp(const PointerEvent&)
{
    Object().SetLocalScale({1, 1, 1});
}

void DragOutButton::OnPointerPress(const PointerEvent&)
{
    if (_hint)
        _hint->Show(Explain());
}

void DragOutButton::ShowState(bool isBright)
{
    _isBright = isBright;
    const bool isOut = HoverState == HoverStateType::OverWorld;
    Art->Tint = isOut ? Colors::White.WithAlpha(0.45f) : isBright ? Colors::White : HudLook::Dull;
}
