#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Plate.h"

namespace
{
constexpr float DrawnDepth = 4; // by which the held picture is lower than the free one
} // namespace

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
    const Color locked = DrawnFace ? Color{0.92f, 0.92f, 0.95f} : Color{0.7f, 0.7f, 0.75f, 0.55f};
    const Color shade = isLocked ? locked : isSunk ? Color{0.9f, 0.9f, 0.9f} : Colors::White;
    for (Graphic* graphic : Object().GetAllBelow<Graphic>(true))
        graphic->Shade = shade;
    if (Face)
        Face->IsSunk = isSunk;
    if (DrawnFace) {
        DrawnFace->Picture = isLocked ? Pictures.Locked : isSunk ? Pictures.Held : Pictures.Free;
        DrawnFace->Shade = Colors::White;
    }
    const float depth = Face ? Face->Depth * 0.7f : DrawnFace ? DrawnDepth : 0;
    const float moved = isSunk ? depth : 0;
    if (Content)
        Content->Rect()->SetAnchoredPosition(Content->Rect()->AnchoredPosition() + Vector2{0, _moved - moved});
    _moved = moved;
}
