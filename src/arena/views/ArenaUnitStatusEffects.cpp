#include "arena/views/ArenaUnitStatusEffects.h"

#include "engine/container/Container.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "sim/entities/UnitAgent.h"

#include <algorithm>

namespace
{
constexpr std::size_t MostIcons = 3;
constexpr float IconSize = 0.34f; // in the world
constexpr float AboveBar = 0.34f;
} // namespace

void ArenaUnitStatusEffects::Inject(Container& services)
{
    _assets = &services.Get<ArenaAssetLibrary>();
    _icons.reserve(MostIcons);
}

void ArenaUnitStatusEffects::Configure(const QvSim::UnitAgent& unit)
{
    _unit = &unit;
    Refresh();
}

void ArenaUnitStatusEffects::Refresh()
{
    _icons.clear();
    _unit->StatusEffects.ForEachEffect([this](const QvSim::StatusEffect& effect) {
        // Areas go on working on the dead.
        if (!_unit->Body.IsAlive() || !effect.HasActiveElements() || _icons.size() == MostIcons)
            return;
        PicturePtr icon = _assets->StatusIcons.TryGet(effect.Data->ResId);
        if (icon && std::ranges::find(_icons, icon) == _icons.end()) // one tells it, however often it works
            _icons.push_back(std::move(icon));
    });
    SetEnabled(!_icons.empty());
}

void ArenaUnitStatusEffects::HideOnDeath()
{
    _icons.clear();
    SetEnabled(false);
}

bool ArenaUnitStatusEffects::Draw(DrawList& list, const CameraView& view)
{
    const Vector3 place = Object().Position();
    const std::optional<Vector2> center = view.WorldToScreen(place);
    if (!center)
        return false;
    const float unit = view.PixelsPerUnit(view.Depth(place)), size = IconSize * unit;
    Rectangle icon{center->X - size * float(_icons.size()) / 2, center->Y + (AboveBar - IconSize / 2) * unit, size,
                   size};
    if (!list.Clip().Overlaps(icon.Inset(-size * float(MostIcons))))
        return false;
    for (const PicturePtr& picture : _icons) {
        list.Draw(*picture, icon);
        icon.X += size;
    }
    return true;
}
