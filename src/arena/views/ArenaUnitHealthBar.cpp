/*
 * Draws the health, level and rank of a unit or building at its object's place on the screen.
 * Configure comes first and keeps the body, from which Refresh copies the health; drawing uses
 * these copies, so a change shows only after the next Refresh. Advance moves the clock and lets
 * lost health fade, and both the blinking and the quiet time after a fight are measured by that
 * clock. Draw asks Shown which parts are due, then places them around one rectangle.
 */
#include "arena/views/ArenaUnitHealthBar.h"

#include "arena/camera/Nearness.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "engine/text/Fonts.h"
#include "sim/components/Destructible.h"

#include <algorithm>

namespace
{
constexpr Color Frame = Color::Hex(0x2a1f38);
constexpr Color Empty = Color::Hex(0x54465f);
constexpr Color LevelText = Color::Hex(0xfff6e0);
// Indexed by ItemRarity, so the order must match; a common one gets the colour of the frame.
constexpr Color RimOfRarity[] = {Frame, Color::Hex(0xcfd9ea), Color::Hex(0xffd34e)};
constexpr float NarrowestNotch = 4; // pixels; narrower ones are not parted
constexpr float SecondsToFade = 0.6f;
constexpr float SecondsToPeace = 3;
constexpr float BlinksPerSecond = 2.5f;
} // namespace

HealthNotches::HealthNotches(int maxHealth, int pointsPerNotch)
    : MaxHealth(std::max(maxHealth, 1)), Points(pointsPerNotch), Count((MaxHealth + Points - 1) / Points)
{
}

float HealthNotches::FillOf(int notch, float health) const
{
    // The last notch ends at the full health: of 23 it runs from 20 to 23, and a health of 21
    // fills a third of it.
    const int empty = notch * Points, full = std::min(empty + Points, MaxHealth);
    return InverseLerp(static_cast<float>(empty), static_cast<float>(full), health);
}

float HealthNotches::ShareOf(int notch) const
{
    // With 23 health, four notches take 5/23 of the width and the last takes 3/23, which adds up
    // to the whole.
    return static_cast<float>(std::min(Points, MaxHealth - notch * Points)) / static_cast<float>(MaxHealth);
}

void ArenaUnitHealthBar::Inject(Container& services)
{
    _fonts = &services.Get<Fonts>();
    _nearness = &services.Get<Nearness>();
    _rankPicture = services.Get<Assets>().Get<Picture>("Pictures/hud/star");
}

void ArenaUnitHealthBar::Configure(const Config& config)
{
    _config = config;
    // Starts level with the health, so damage from before is not shown as a fresh loss.
    _fadingHealth = static_cast<float>(config.Body->Health);
    _level =
        config.Level > 0 ? TextLayout(*_fonts, std::to_string(config.Level), {.Size = 1, .Bold = true}) : TextLayout();
    Refresh();
}

void ArenaUnitHealthBar::Refresh()
{
    // Before Configure there is nothing to read; SetRank may still be called and keeps its rank.
    if (!_config.Body)
        return;
    _health = _config.Body->Health;
    _maxHealth = _config.Body->MaxHealth;
    _isHurt = _config.AlwaysVisible || _health != _maxHealth;
    // At full health and without a rank there is nothing to show, unless it is to be visible at
    // all times.
    SetEnabled(_isHurt || _config.Rank > 0);
}

void ArenaUnitHealthBar::SetRank(int rank)
{
    _config.Rank = rank;
    Refresh();
}

void ArenaUnitHealthBar::Advance(float seconds)
{
    const float health = static_cast<float>(_health);
    // A full bar would fade in 0.6 seconds, so a loss of half takes 0.3. It stops at the real
    // health, and healing lifts it at once.
    _fadingHealth = std::max(health, _fadingHealth - static_cast<float>(_maxHealth) * seconds / SecondsToFade);
    _time += seconds;
}

ArenaUnitHealthBar::Parts ArenaUnitHealthBar::Shown() const
{
    const bool isNear = _nearness->IsNear(), hasBar = _isHurt && !HasNoBar;
    if (!IsQuiet)
        return {.Health = hasBar, .Level = _isHurt && isNear, .Rank = true};
    // The last fight starts at -100, so a bar that has seen none need not wait out the three
    // seconds.
    const bool hasTime = isNear && _time >= _lastFight + SecondsToPeace;
    // From afar a quiet bar shows at a third or less: with 60 health, from 20 down.
    return {.Health = hasBar && (isNear || 3 * _health <= _maxHealth), .Level = _isHurt && hasTime, .Rank = hasTime};
}

// In the last sixth.
bool ArenaUnitHealthBar::IsBlinking() const
{
    // Each blink lasts 0.4 seconds, white for the first half. With 60 health it begins at 10.
    return IsQuiet && 6 * _health <= _maxHealth && std::fmod(_time * BlinksPerSecond, 1.0f) < 0.5f;
}

bool ArenaUnitHealthBar::Draw(DrawList& list, const CameraView& view)
{
    const Parts shown = Shown();
    const Vector3 above = Object().Position();
    const std::optional<Vector2> center = view.WorldToScreen(above);
    if (!center || !_config.Colors || !(shown.Health || shown.Level || shown.Rank))
        return false;
    const float unit = view.PixelsPerUnit(view.Depth(above));
    const float edge = std::max(1.0f, std::round(0.03f * unit));
    const float width = std::round(Width * unit), height = std::max(3.0f, std::round(Height * unit));
    const Rectangle bar{std::round(center->X - width / 2), std::round(center->Y), width, height};
    // The test area is wider by four bar heights on each side, because the stars and the level lie
    // outside the bar.
    if (!list.Clip().Overlaps(bar.Inset(-4 * height)))
        return false;

    if (shown.Health)
        DrawHealth(list, bar, edge);
    if (shown.Level)
        DrawLevel(list, bar, edge);
    if (!shown.Rank)
        return true;
    const float star = height * 1.8f, space = star * 0.9f;
    // Centres the row: three stars begin one and a half spaces left of the middle. Without a bar
    // they take its place.
    Rectangle place{center->X - space * float(_config.Rank) / 2, bar.Y + (shown.Health ? height + edge : 0), star,
                    star};
    for (int i = 0; i < _config.Rank; ++i, place.X += space)
        list.Draw(*_rankPicture, place);
    return true;
}

void ArenaUnitHealthBar::DrawHealth(DrawList& list, const Rectangle& bar, float edge) const
{
    const float width = bar.Width, height = bar.Height;
    list.Fill(bar.Inset(-edge), Frame);
    list.Fill(bar, Empty);
    const Color& strong = IsBlinking() ? Colors::White : _config.Colors->ColorChromeStrong;
    const Color lower = Lerp(strong, Colors::Black, 0.12f), upper = Lerp(strong, Colors::White, 0.3f);
    const HealthNotches notches(_maxHealth, NotchPoints);
    // At 78 pixels, 20 notches would be 3.9 wide each, so their dividing lines are left out.
    const bool isParted = width / static_cast<float>(notches.Count) >= NarrowestNotch;
    float x = bar.X;
    for (int i = 0; i < notches.Count; ++i) {
        const float notch = notches.ShareOf(i) * width;
        const float fill = notches.FillOf(i, static_cast<float>(_health));
        const float fading = notches.FillOf(i, _fadingHealth);
        // The white goes beneath the fill drawn next, so only the part just lost stays visible.
        if (fading > fill)
            list.Fill({x, bar.Y, notch * fading, height}, Colors::White);
        if (fill > 0)
            list.Fill({x, bar.Y, notch * fill, height}, lower, upper);
        x += notch;
        if (isParted && i + 1 < notches.Count)
            list.Fill({std::round(x) - edge / 2, bar.Y, edge, height}, Frame);
        // Advance keeps the fading health from falling below the real one, so the notches after
        // this are empty too.
        if (fading <= 0)
            break;
    }
}

void ArenaUnitHealthBar::DrawLevel(DrawList& list, const Rectangle& bar, float edge) const
{
    if (_config.Level == 0)
        return;
    const float radius = bar.Height * 1.15f, size = radius * 1.35f;
    const Vector2 badge{bar.X - edge - radius * 0.6f, bar.Y + bar.Height / 2};
    // The larger disc goes first, and what the second leaves uncovered is the rim.
    list.FillDisc(badge, radius + edge, RimOfRarity[std::size_t(_config.Rarity)]);
    list.FillDisc(badge, radius, _config.Colors->ColorChromeStrong);
    // The text was laid out at size 1, so it is scaled here about the badge's centre. Without the
    // reset below, later drawing would be scaled too.
    list.SetTransform(Matrix4::Placement({badge.X, badge.Y, 0}, {}, {size, size, 1}));
    list.Draw(_level, {-_level.Size().X / 2, _level.Size().Y / 2}, LevelText);
    list.ResetTransform();
}
