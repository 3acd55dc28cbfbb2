#pragma once
#include "editor/tools/MapEditorTools.h"

#include <algorithm>

namespace QvEd
{
// What can be placed: how its button is called and looks, and how high the picture stands on the map.
struct PickedObjectLook {
    enum class For { Anybody, Teams, Nobody };

    PickedObject Object;
    const char* Name;
    const char* Picture;
    float Height;
    For Who; // may own one: each team has a nexus, props and the like belong to nobody
};

inline constexpr PickedObjectLook PickedObjectLooks[] = {
    {PickedObject::Nexus, "Nexus", "Pictures/buildings/nexus", 3.4f, PickedObjectLook::For::Teams},
    {PickedObject::TowerSlot, "Tower Slot", "Pictures/marks/slot", 1, PickedObjectLook::For::Anybody},
    {PickedObject::ResourcePatch, "Resource Patch", "Pictures/buildings/geyser", 2.6f, PickedObjectLook::For::Anybody},
    {PickedObject::GorvaldArea, "Gorvald Area", "Pictures/hud/kind_gorvald", 1.1f, PickedObjectLook::For::Nobody},
    {PickedObject::Prop, "Prop", "Pictures/props/meadow/tree", 1.9f, PickedObjectLook::For::Nobody},
    {PickedObject::Waypoint, "Waypoint", "Pictures/hud/flag", 1.2f, PickedObjectLook::For::Nobody},
};
} // namespace QvEd
