#include "engine/ui/Button.h"
#include "engine/ui/Plate.h"

void Button::SetInteractable(bool isInteractable)
{
    _isInteractable = isInteractable;
    Show();
}

void Button::Press()
{
    if (IsActive() && _isInteractable)
        OnPress.Publish();
}

void Button::OnDisable()
{
    _isHeld = false;
    Show();
}

void Button::OnPointerDown(const PointerEvent& /*event*/)
{
    SetHeld(true);
}

void Button::OnPointerUp(const PointerEvent& /*event*/)
{
    SetHeld(false);
}

void Button::OnPointerPress(const PointerEvent& event)
{
    if (event.Button == PointerButton::Left)
        Press();
}

void Button::SetHeld(bool isHeld)
{
    _isHeld = isHeld;
    Show();
}

void Button::Show()
{
    const bool isLocked = IsActive() && !_isInteractable;
    const bool isSunk = _isHeld && !isLocked;
    const Color shade = isLocked ? Color{0.7f, 0.7f, 0.75f, 0.55f} : isSunk ? Color{0.9f, 0.9f, 0.9f} : Colors::White;
    for (Graphic* graphic : Object().GetAllBelow<Graphic>(true))
        graphic->Shade = shade;
    if (Face)
        Face->IsSunk = isSunk;
    const float moved = isSunk && Face ? Face->Depth * 0.7f : 0;
    if (Content)
        Content->Rect()->SetAnchoredPosition(Content->Rect()->AnchoredPosition() + Vector2{0, _moved - moved});
    _moved = moved;
}
