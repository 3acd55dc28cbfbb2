/*
 * Dragging and the wheel both go through Record, which remembers the latest offsets and moves the
 * content. Release averages them into a velocity, and LateUpdate spends that frame by frame. Every
 * move except the reset in OnDisable ends in OffsetContent, which keeps the limits and tells the
 * listeners.
 */
#include "spare/look/ScrollViewLite.h"

#include "engine/ui/ClipArea.h"
#include "engine/ui/Image.h"
#include "look/Build.h"

#include <numeric>

namespace
{
constexpr std::size_t OffsetsAveraged = 4;
constexpr float Deceleration = 0.135f; // the share of the velocity that a frame takes away
} // namespace

void ScrollViewLite::OffsetContent(float offset)
{
    // Content 1000 wide in a viewport of 600 has 400 beyond it, so with a NotchOffset of 97 its x
    // stays between -497 and 97. Content that fits gets 0 here and can only move by the notch.
    const float beyond = std::max(0.0f, Content->Size().X - Viewport->Size().X);
    const Vector2 place = Content->AnchoredPosition();
    const float x = std::max(std::min(place.X + offset, NotchOffset), -beyond - NotchOffset);
    Content->SetAnchoredPosition({x, place.Y});
    OnValueChanged.Publish();
}

void ScrollViewLite::ForceScrollXOffset(float forceOffset)
{
    OffsetContent(-forceOffset);
}

void ScrollViewLite::Record(float offset)
{
    _offsets.push_back(offset);
    if (_offsets.size() > OffsetsAveraged)
        _offsets.erase(_offsets.begin());
    OffsetContent(offset);
}

void ScrollViewLite::Hold(Vector2 pixels)
{
    _isHeld = true;
    _velocity = 0;
    _offsets.clear();
    _lastX = pixels.X;
}

void ScrollViewLite::Follow(Vector2 pixels)
{
    // The pointer moves in pixels and the content in units, hence the division by the scale.
    Record((pixels.X - std::exchange(_lastX, pixels.X)) / Object().Scale().X);
}

void ScrollViewLite::Release(const PointerEvent& event)
{
    // Both the pointer's up and the end of a drag come here; only the first one counts.
    if (!std::exchange(_isHeld, false))
        return;
    Follow(event.Position);
    // Divides by four even when fewer offsets were recorded, so a very short push runs on more
    // slowly: 8 and 12 give 5.
    _velocity = std::accumulate(_offsets.begin(), _offsets.end(), 0.0f) / OffsetsAveraged;
    _offsets.clear();
}

void ScrollViewLite::OnPointerDown(const PointerEvent& event)
{
    Hold(event.Position);
}

// A button on the strip was pressed first, and got the pointer's down.
void ScrollViewLite::OnBeginDrag(const PointerEvent& event)
{
    // Starts from where the press was, so that the way up to the start of the drag is not lost.
    if (!_isHeld)
        Hold(event.PressPosition);
}

void ScrollViewLite::OnWheel(const PointerEvent& event)
{
    const float turn = event.Wheel.X != 0 ? -event.Wheel.X : event.Wheel.Y; // a plain wheel moves it too
    Record(turn * ScrollSensitivity);
}

void ScrollViewLite::LateUpdate()
{
    const Vector2 sizes{Viewport->Size().X, Content->Size().X};
    const bool hasNewSize = !(std::exchange(_seenSizes, sizes) == sizes);
    // Cutting off the fraction brings the strip to a stop: 10 becomes 8, then 6, and 1 becomes 0.
    if (_velocity != 0)
        _velocity = std::trunc(_velocity * (1 - Deceleration));
    // After a change of size even a velocity of 0 is applied, which brings the content back within
    // its new limits.
    if (_velocity != 0 || hasNewSize)
        OffsetContent(_velocity);
}

void ScrollViewLite::OnDisable()
{
    _isHeld = false;
    _velocity = 0;
    Content->SetAnchoredPosition({0, Content->AnchoredPosition().Y});
}

ScrollViewLite& AddStrip(SceneObject& parent, std::string name, float spacing)
{
    SceneObject& made = parent.AddChild(std::move(name), [&](SceneObject& object) {
        object.Add<Image>().Tint = Colors::Clear; // so that it can be dragged between its children
        object.Add<ClipArea>();
        SceneObject& content = AddRow(object, "Content", spacing);
        content.Rect()->Place(Anchor::Left, {}, {100, 100});
        auto& strip = object.Add<ScrollViewLite>();
        strip.Viewport = object.Rect();
        strip.Content = content.Rect();
    });
    return *made.Get<ScrollViewLite>();
}
