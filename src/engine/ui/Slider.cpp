#include "engine/ui/Slider.h"
#include "engine/ui/ScreenPoint.h"

void Slider::SetRange(float least, float greatest, bool wholeNumbers)
{
    _least = least;
    _greatest = greatest;
    _wholeNumbers = wholeNumbers;
    SetQuietly(Get());
}

float Slider::Allowed(float value) const
{
    value = std::clamp(value, std::min(_least, _greatest), std::max(_least, _greatest));
    return _wholeNumbers ? std::round(value) : value;
}

void Slider::Show()
{
    const float share = _greatest == _least ? 0 : (Get() - _least) / (_greatest - _least);
    if (Fill)
        Fill->Rect()->SetAnchors({0, 0}, {share, 1});
    if (Knob)
        Knob->Rect()->SetAnchor({share, 0.5f});
}

void Slider::Follow(const PointerEvent& event)
{
    const Rectangle area = Rect().Area();
    const auto point = ScreenToLocal(Rect(), event.Position, event.Camera);
    if (IsInteractable && point && area.Width > 0)
        Set(_least + (_greatest - _least) * std::clamp((point->X - area.X) / area.Width, 0.0f, 1.0f));
}
