/*
 * Draws crowd members who stand behind a building or tree once more, faintly, over its picture.
 * Advance calls Look on a timer to bring _hidden up to date and moves each opacity towards its
 * goal; Draw paints from that same list. Whoever steps out stays listed until the fade has ended.
 * BuildingSize serves both the test in Hides and the clip in Draw, so the two agree on how large
 * the building is.
 */
#include "stage/crowd/ShineThrough.h"

#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "stage/crowd/Crowd.h"
#include "stage/crowd/CrowdMember.h"

#include <algorithm>

namespace
{
constexpr float Paleness = 0.65f;
constexpr float SecondsToFade = 0.3f;
constexpr float SecondsBetweenLooks = 0.1f;
constexpr float HalfSlug = 0.5f;
constexpr Vector3 JustAbove{0, 0.005f, 0}; // and below what tells a building's health
} // namespace

void ShineThrough::Inject(Container& services)
{
    _crowd = services.Find<Crowd>();
    _camera = &services.Get<Camera>();
    _building = Object().Get<SpriteRenderer>();
}

Vector3 ShineThrough::SortPoint() const
{
    return Object().Position() + JustAbove;
}

void ShineThrough::Advance(float seconds)
{
    _untilNextLook -= seconds;
    // The wait starts at 0, so the first call looks at once. It is set anew, not added to, so a
    // long frame brings one look and no catching up.
    if (_untilNextLook <= 0 && _crowd) {
        _untilNextLook = SecondsBetweenLooks;
        Look();
    }
    const float step = seconds / SecondsToFade;
    for (Hidden& hidden : _hidden)
        hidden.Opacity = MoveTowards(hidden.Opacity, hidden.IsHidden ? 1.0f : 0.0f, step);
}

void ShineThrough::Look()
{
    // A fade from 1 takes 0.3 seconds, so an entry outlives several looks after its member has
    // stepped out, and can be taken up again where it is.
    std::erase_if(_hidden,
                  [](const Hidden& hidden) { return !hidden.Who || (!hidden.IsHidden && hidden.Opacity <= 0); });
    for (Hidden& hidden : _hidden)
        hidden.IsHidden = false;
    for (CrowdMember* member : _crowd->Members()) {
        if (!Hides(member->Object().Position()))
            continue;
        const auto known = std::ranges::find(_hidden, member, [](const Hidden& hidden) { return hidden.Who.Get(); });
        if (known == _hidden.end())
            _hidden.push_back({*member});
        else
            known->IsHidden = true;
    }
}

// Whoever is partly hidden counts: what can be seen of it anyway looks the same.
bool ShineThrough::Hides(const Vector3& somebody) const
{
    if (!_building->Picture)
        return false;
    const Quaternion& view = _camera->Object().LocalRotation();
    const Vector3 right = view * Vector3{1, 0, 0}, away{-right.Z, 0, right.X}, way = somebody - Object().Position();
    const Vector2 size = BuildingSize();
    // Distance on the ground shrinks with the tilt of the camera: with a forward Y of -0.5,
    // somebody 2 behind stands 1 higher on the screen, and that is held against the building's
    // height.
    const float behind = Dot(way, away) * std::abs((view * Vector3{0, 0, 1}).Y); // on the screen
    return behind > 0 && behind < size.Y && std::abs(Dot(way, right)) < size.X / 2 + HalfSlug;
}

Vector2 ShineThrough::BuildingSize() const
{
    // Needs a picture, which both callers test first. One of 200 by 100 with a height of 1.5 gives
    // a width of 3.
    const Vector2 picture = _building->Picture->Size();
    const float height = _building->Height * Object().Scale().Y;
    return {height * picture.X / picture.Y, height};
}

// Only where the building is: beside it, whoever stands in front hides who stands behind, as everywhere.
bool ShineThrough::Draw(DrawList& list, const CameraView& view)
{
    const std::optional<Vector2> foot = view.WorldToScreen(Object().Position());
    if (_hidden.empty() || !_building->Picture || !foot)
        return false;
    const Vector2 size = BuildingSize() * view.PixelsPerUnit(view.Depth(Object().Position()));
    list.PushClip({foot->X - size.X / 2, foot->Y - size.Y * _building->Pivot.Y, size.X, size.Y});
    std::ranges::sort(_hidden, std::greater(), [&view](const Hidden& hidden) { // back to front
        return hidden.Who ? view.Depth(hidden.Who->Object().Position()) : 0;
    });
    for (const Hidden& hidden : _hidden) {
        SpriteRenderer* body = hidden.Who ? hidden.Who->Body() : nullptr;
        if (!body || hidden.Opacity <= 0)
            continue;
        const Color tint = body->Tint;
        // The member's own renderer is borrowed, so its tint is put back right after drawing; else
        // it would stay pale. At opacity 0.5 the factor is 0.325.
        body->Tint = tint.Faded(Paleness * hidden.Opacity);
        body->Draw(list, view);
        body->Tint = tint;
    }
    list.PopClip();
    return true;
}
