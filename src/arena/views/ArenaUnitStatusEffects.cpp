/*
 * Keeps and draws a short row of status icons for one unit. Configure must name the unit before
 * Refresh reads its effects. Refresh rebuilds the row but carries over the age of icons that were
 * there before, Advance makes them older, and Draw uses the age to decide what is seen from afar.
 */
#include "arena/views/ArenaUnitStatusEffects.h"

#include "arena/camera/Nearness.h"
#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/UnitAgent.h"

#include <algorithm>

namespace
{
constexpr std::size_t MostIcons = 3;
constexpr float IconSize = 0.34f; // in the world
constexpr float AboveBar = 0.34f;
constexpr float SecondsFromAfar = 1.5f;
} // namespace

void ArenaUnitStatusEffects::Inject(Container& services)
{
    _assets = &services.Get<ArenaAssetLibrary>();
    _nearness = &services.Get<Nearness>();
    _icons.reserve(MostIcons);
    _lastIcons.reserve(MostIcons);
}

void ArenaUnitStatusEffects::Configure(const QvSim::UnitAgent& unit)
{
    _unit = &unit;
    // Emptied first, so Refresh finds no earlier icons and a new unit does not inherit their ages.
    _icons.clear();
    Refresh();
}

void ArenaUnitStatusEffects::Refresh()
{
    // The old row becomes the one to compare with, and both vectors keep their room, so nothing is
    // allocated for up to three icons.
    std::swap(_icons, _lastIcons);
    _icons.clear();
    _unit->StatusEffects.ForEachEffect([this](const QvSim::StatusEffect& effect) {
        // Areas go on working on the dead.
        if (!_unit->Body.IsAlive() || !effect.HasActiveElements() || _icons.size() == MostIcons)
            return;
        PicturePtr picture = _assets->StatusIcons.TryGet(effect.Data->ResId);
        if (!picture || std::ranges::find(_icons, picture, &Icon::Picture) != _icons.end())
            return; // one tells it, however often it works
        const auto known = std::ranges::find(_lastIcons, picture, &Icon::Picture);
        // An effect that goes on keeps its age; starting again at 0 would show it from afar at
        // each change.
        _icons.push_back({std::move(picture), known == _lastIcons.end() ? 0 : known->Age});
    });
    SetEnabled(!_icons.empty());
}

void ArenaUnitStatusEffects::HideOnDeath()
{
    _icons.clear();
    SetEnabled(false);
}

void ArenaUnitStatusEffects::Advance(float seconds)
{
    for (Icon& icon : _icons)
        icon.Age += seconds;
}

bool ArenaUnitStatusEffects::Draw(DrawList& list, const CameraView& view)
{
    const auto isShown = [isNear = _nearness->IsNear()](const Icon& icon) {
        return isNear || icon.Age < SecondsFromAfar;
    };
    const auto count = std::ranges::count_if(_icons, isShown);
    const Vector3 place = Object().Position();
    const std::optional<Vector2> center = view.WorldToScreen(place);
    if (!center || count == 0)
        return false;
    const float unit = view.PixelsPerUnit(view.Depth(place)), size = IconSize * unit;
    // Only icons that are shown count for the centring: two of them begin one icon's width left of
    // the middle.
    Rectangle area{center->X - size * float(count) / 2, center->Y + (AboveBar - IconSize / 2) * unit, size, size};
    // Widened by the room of a full row, so icons at the edge of the screen are not dropped early.
    if (!list.Clip().Overlaps(area.Inset(-size * float(MostIcons))))
        return false;
    for (const Icon& icon : _icons) {
        if (!isShown(icon))
            continue;
        list.Draw(*icon.Picture, area);
        area.X += size;
    }
    return true;
}
