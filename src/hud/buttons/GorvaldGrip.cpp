#include "hud/buttons/GorvaldGrip.h"

#include "arena/views/ArenaGorvald.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/TouchArea.h"
#include "hud/battle/ArenaUIHUD.h"
#include "hud/buttons/UIMoveGorvaldHUDButton.h"
#include "stage/input/WorldGestureInputModule.h"

#include <utility>

void GorvaldGrip::Inject(Container& services)
{
    _hud = &services.Get<ArenaUIHUD>();
    _gestures = &services.Get<WorldGestureInputModule>();
}

bool GorvaldGrip::IsOnOwnGorvald(const PointerEvent& event) const
{
    if (!event.Camera)
        return false;
    const Ray touch = event.Camera->ScreenToRay(event.PressPosition);
    const auto hit = TouchArea::FindNearest(GetScene().GetHooks(), touch, ArenaGorvald::TouchLayer);
    return hit && hit->Area->Object().Get<ArenaGorvald>()->IsLocal();
}

void GorvaldGrip::OnBeginDrag(const PointerEvent& event)
{
    UIMoveGorvaldHUDButton* card = _hud->MoveGorvaldButton();
    const bool isFree = card && card->IsActive() && card->HoverState == HoverStateType::Idle;
    if (_card || !isFree || !IsOnOwnGorvald(event) || !_gestures->TryGiveAway(event.Pointer))
        return;
    _card = card;
    _pointer = event.Pointer;
    _card->OnPointerDown(event);
    _card->OnBeginDrag(event);
}

void GorvaldGrip::OnDrag(const PointerEvent& event)
{
    if (_card && event.Pointer == _pointer)
        _card->OnDrag(event);
}

void GorvaldGrip::OnEndDrag(const PointerEvent& event)
{
    if (!_card || event.Pointer != _pointer)
        return;
    UIMoveGorvaldHUDButton& card = *std::exchange(_card, nullptr);
    card.OnPointerUp(event);
    card.OnEndDrag(event);
}
