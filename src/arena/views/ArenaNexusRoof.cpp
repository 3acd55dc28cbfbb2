/*
 * Draws the health of a nexus as an arch over its roof, filled from the left. Watch sets the body
 * and colours, Advance turns the health into two shares, _health and the slower _fading, and Draw
 * paints them as bands. FrameIn follows the sprite's height, roll and stretch, so the arch moves
 * with the building's motions.
 */
#include "arena/views/ArenaNexusRoof.h"

#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/teams/TeamColor.h"
#include "sim/components/Destructible.h"

#include <algorithm>

namespace
{
constexpr float DrawnHeight = 3.4f; // of the nexus for which these three are given; it grows, and they with it
constexpr float Middle = 1.0f;      // above its foot
constexpr float InnerRadius = 1.16f;
constexpr float OuterRadius = 1.56f;
constexpr float Outline = 0.05f;
constexpr int Quarters = 4;
constexpr int PointsOfArch = 32;
constexpr float SecondsToFade = 0.6f; // of all its health
constexpr Color Lost = Color::Hex(0x3a2f45);
constexpr Color Line = Color::Hex(0x2a1f38);
constexpr Vector3 JustAbove{0, 0.01f, 0}; // and above whoever shines through
} // namespace

void ArenaNexusRoof::Inject(Container&)
{
    _nexus = Object().Get<SpriteRenderer>();
}

void ArenaNexusRoof::Watch(const QvSim::Destructible& nexus, const TeamColor& colors)
{
    _body = &nexus;
    _colors = &colors;
}

Vector3 ArenaNexusRoof::SortPoint() const
{
    return Object().Position() + JustAbove;
}

void ArenaNexusRoof::Advance(float seconds)
{
    if (!_body)
        return;
    _health = static_cast<float>(_body->Health) / static_cast<float>(std::max(_body->MaxHealth, 1));
    // Falls behind a loss and catches up: a lost quarter fades in 0.15 s. Healing lifts it at
    // once, so it is never below _health.
    _fading = std::max(_health, _fading - seconds / SecondsToFade);
}

std::optional<ArenaNexusRoof::Frame> ArenaNexusRoof::FrameIn(const CameraView& view) const
{
    const Vector3 place = Object().Position();
    const std::optional<Vector2> foot = view.WorldToScreen(place);
    if (!foot)
        return std::nullopt;
    const float pixels = view.PixelsPerUnit(view.Depth(place));
    const float tile = pixels * _nexus->Height / DrawnHeight, roll = Radians(_nexus->Roll);
    // Up is right turned by a quarter, so the arch tilts with the sprite.
    const Vector2 right{std::cos(roll), std::sin(roll)}, up{-right.Y, right.X};
    return Frame{*foot + Vector2{0, pixels * _nexus->Height * _nexus->Rise}, right * (tile * _nexus->Stretch.X),
                 up * (tile * _nexus->Stretch.Y)};
}

bool ArenaNexusRoof::Draw(DrawList& list, const CameraView& view)
{
    const std::optional<Frame> frame = FrameIn(view);
    // Nothing is shown at full health; the arch appears with the first loss.
    if (!frame || !_body || _fading >= 1)
        return false;
    DrawArch(list, *frame, 0, 1, Outline, Line);
    // With health at 0.5 and _fading at 0.7, the colour fills 0 to 0.5, white 0.5 to 0.7 and the
    // dark 0.7 to 1.
    DrawArch(list, *frame, _fading, 1, 0, Lost);
    DrawArch(list, *frame, _health, _fading, 0, Colors::White);
    DrawArch(list, *frame, 0, _health, 0, _colors->ColorChromeStrong);
    constexpr float halfLine = 0.006f;
    for (int i = 1; i < Quarters; ++i)
        DrawArch(list, *frame, float(i) / Quarters - halfLine, float(i) / Quarters + halfLine, 0, Line);
    return true;
}

// Both ends are shares of the arch from its left foot.
void ArenaNexusRoof::DrawArch(DrawList& list, const Frame& frame, float from, float to, float rim, const Color& tint)
{
    // An empty stretch, such as the white one once the fading has caught up.
    if (from >= to)
        return;
    // Turns the rim's width into a share of the outer half circle: 0.05 / (Pi * 1.56) is about
    // 0.01.
    const float rimShare = rim / (Pi * OuterRadius); // it goes round the ends, too
    // Points in proportion to length: 32 steps for the whole arch, 8 for a quarter, and at least 1
    // for the thin lines between quarters.
    const int steps = std::max(1, int(std::ceil((to - from) * PointsOfArch)));
    _band.clear();
    for (int i = 0; i <= steps; ++i) {
        // Share 0 is the left foot at 180 degrees, 0.25 lies at 135 and 1 is the right foot at 0.
        const float angle = Pi * (1 - Lerp(from - rimShare, to + rimShare, float(i) / float(steps)));
        const auto at = [&](float radius) {
            return frame.Foot + frame.Across * (std::cos(angle) * radius) +
                   frame.Along * (Middle + std::sin(angle) * radius);
        };
        _band.push_back({at(InnerRadius - rim), at(OuterRadius + rim), tint});
    }
    list.Band(_band);
}
