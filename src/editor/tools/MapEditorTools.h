/*
 * Holds what is chosen in the editor as reactive properties, so that those who show a choice and
 * those who act on it can share it without knowing each other. ActiveTool decides which of the
 * other choices matter at the moment.
 */
#pragma once
#include "data/maps/MapObjectData.h"
#include "data/maps/Tile.h"
#include "reactive/ReactiveProperty.h"
#include "sim/players/TeamNumber.h"

namespace QvEd
{
enum class MapEditorTool { None, Terrain, Objects };
enum class ObjectTool { None, Add, Eraser, Edit };
enum class PickedObject { Nexus, TowerSlot, ResourcePatch, GorvaldArea, Prop, Waypoint };

// What the designer has chosen in the bars around the map.
struct MapEditorTools {
    ReactiveProperty<MapEditorTool> ActiveTool;
    ReactiveProperty<TileTerrainType> SelectedTerrain;
    ReactiveProperty<ObjectTool> ActiveObjectTool;
    ReactiveProperty<QvSim::TeamNumber> ActiveTeam;
    ReactiveProperty<PickedObject> ActiveObject;
    ReactiveProperty<QvSim::ResourcePatchAmount> Amount{QvSim::ResourcePatchAmount::Medium};
    ReactiveProperty<int> SelectedPropIndex;

    // Whether a press on the map does something.
    bool IsHoldingOne() const
    {
        // Only the choice of the active tool counts: with Objects active and no object tool chosen
        // this is false, even if a terrain is still selected from before.
        return ActiveTool.Value() == MapEditorTool::Terrain   ? SelectedTerrain.Value() != TileTerrainType::None
               : ActiveTool.Value() == MapEditorTool::Objects ? ActiveObjectTool.Value() != ObjectTool::None
                                                              : false;
    }
};
} // namespace QvEd
