#include "hud/buttons/DragOutButton.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "engine/container/Container.h"
#include "engine/input/Screen.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScreenCanvas.h"
#include "hud/menus/ArenaWorldMenus.h"
#include "hud/plates/FieldPlates.h"
#include "hud/plates/HudHint.h"
#include "look/Build.h"
#include "stage/camera/IFieldCover.h"

#include <algorithm>

namespace
{
constexpr Vector2 CarriedSize{92, 92};
constexpr Color Stowed = Color::Hex(0xff9c8c); // letting go here cancels the order
} // namespace

void DragOutButton::Inject(Container& services)
{
    _hint = &services.Get<HudHint>();
    _plates = &services.Get<FieldPlates>();
    _menus = &services.Get<ArenaWorldMenus>();
    _screen = &services.Get<Screen>();
    _cards = &services.Get<IFieldCover>();
    const auto refresh = [this] {
        Refresh();
        if (_hint->IsAbout(Rect()) && !_hasMissed)
            _hint->Correct(Explain());
    };
    services.Get<ArenaController>().UpdateAppearance().Subscribe(refresh).AddTo(*this);
    const auto cancelWhen = [this](bool isPaused) {
        if (isPaused)
            Cancel(); // else the order would be given from behind the menu
    };
    services.Get<IReadOnlyArenaObservables>().IsPauseMenuRaised().Subscribe(cancelWhen).AddTo(*this);
}

// Who takes the button away ends the drag.
void DragOutButton::OnDisable()
{
    Cancel();
    Object().SetLocalScale({1, 1, 1});
}

void DragOutButton::Cancel()
{
    if (std::exchange(HoverState, HoverStateType::Idle) == HoverStateType::Idle)
        return;
    PutDown();
    Orders.Canceled();
    ShowState(_isBright);
}

void DragOutButton::OnBeginDrag(const PointerEvent& event)
{
    if (HoverState != HoverStateType::Idle)
        return;
    if (!CanUse()) {
        _hasMissed = true;
        return Refuse(Explain());
    }
    HoverState = HoverStateType::OverButton;
    _pointer = event.Pointer;
    _hint->Hide();
}

HoverStateType DragOutButton::FindState(const PointerEvent& event) const
{
    const bool isOverCards = std::ranges::any_of(
        _cards->CoveredAreas(), [&event](const Rectangle& card) { return card.Contains(event.Position); });
    return isOverCards || event.IsOver(Object()) ? HoverStateType::OverButton : HoverStateType::OverWorld;
}

void DragOutButton::OnDrag(const PointerEvent& event)
{
    if (HoverState == HoverStateType::Idle || event.Pointer != _pointer)
        return;
    const HoverStateType before = std::exchange(HoverState, FindState(event));
    if (HoverState == HoverStateType::OverButton)
        PutDown();
    else
        Carry(event.Position);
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
    if (HoverState == HoverStateType::Idle || event.Pointer != _pointer)
        return;
    const bool isOnScreen = Rectangle::Between({}, _screen->Size()).Contains(event.Position);
    if (event.IsCanceled || !isOnScreen || FindState(event) == HoverStateType::OverButton || !CanStillDrop())
        return Cancel();
    HoverState = HoverStateType::Idle;
    PutDown();
    _hasMissed = !Orders.Dropped(event.Position);
    if (_hasMissed)
        Refuse(ExplainDrop(event.Position));
    ShowState(_isBright);
}

void DragOutButton::OnPointerDown(const PointerEvent&)
{
    _hasMissed = false;
    _menus->Hide();
    Object().SetLocalScale({0.93f, 0.93f, 1});
}

void DragOutButton::OnPointerUp(const PointerEvent&)
{
    Object().SetLocalScale({1, 1, 1});
}

void DragOutButton::OnPointerPress(const PointerEvent&)
{
    PlaySound(Object(), "click");
    _hint->Show(Explain(), About(), &Rect());
}

void DragOutButton::Carry(Vector2 finger)
{
    if (!_carried) {
        _carried =
            AddPicture(Object().GetAbove<ScreenCanvas>()->Object(), "Carried", Art->Picture, CarriedSize).Object();
        _plates->ShowBehind(*_carried);
    }
    _carried->SetPosition({finger.X, finger.Y, 0});
}

void DragOutButton::PutDown()
{
    if (_carried)
        _carried->Destroy();
}

void DragOutButton::Refuse(const std::string& why) const
{
    PlaySound(Object(), "energy_low");
    _hint->Show(why, {}, &Rect());
}

void DragOutButton::ShowState(bool isBright)
{
    _isBright = isBright;
    Art->Tint = isBright ? Colors::White : Look::Dull;
    if (HoverState == HoverStateType::OverWorld)
        Art->Tint = Colors::White.WithAlpha(0.45f);
    else if (HoverState == HoverStateType::OverButton)
        Art->Tint = Stowed;
}
