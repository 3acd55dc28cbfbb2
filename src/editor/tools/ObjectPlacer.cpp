/*
 * Turns presses on the map into edits of its objects. Update reads the cursor, outlines the tile
 * under it with a ghost of the picked object, and on a press hands the tile to the active object
 * tool. Add and Erase first give the undo manager the objects as they are and only then change
 * them, so the order of these calls matters. The views are not told from here: they follow the
 * events of the map's object manager.
 */
#include "editor/tools/ObjectPlacer.h"

#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorEnvironmentProvider.h"
#include "editor/map/MapEditorSession.h"
#include "editor/tools/PickedObjectLook.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/container/Container.h"
#include "look/Build.h"
#include "stage/rigs/GeyserScale.h"

namespace QvEd
{
void ObjectPlacer::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _undoManager = &services.Get<MapEditorUndoManager>();
    _environment = &services.Get<MapEditorEnvironmentProvider>();
    _tools = &services.Get<MapEditorTools>();
    _touch = &services.Get<MapTouchCatcher>();
    _highlighter = &services.Get<TileHighlighter>();
    _ui = &services.Get<MapEditorUI>();
}

void ObjectPlacer::Update()
{
    const MapCursorInfo& cursor = _touch->CurrentInfo();
    if (_tools->ActiveTool.Value() != MapEditorTool::Objects || !cursor.Coord)
        return;
    if (!_ui->IsEditingObject() || cursor.OnPressed) // else the outline stays on that object
        _highlighter->HighlightTile(*cursor.Coord, GhostAt(*cursor.Coord));
    if (!cursor.OnPressed)
        return;
    switch (_tools->ActiveObjectTool.Value()) {
    case ObjectTool::Add:
        return Add(*cursor.Coord);
    case ObjectTool::Eraser:
        return Erase(*cursor.Coord);
    case ObjectTool::Edit:
        if (MapObjectBase* object = _session->Map().Objects.TryGetObjectAt(*cursor.Coord))
            _ui->ShowObjectDataEditorWindow(*object);
        return;
    case ObjectTool::None:
        return;
    }
}

TileGhost ObjectPlacer::GhostAt(TileCoord coord) const
{
    const PickedObject picked = _tools->ActiveObject.Value();
    // An empty ghost leaves just the outline: with another tool, for a nexus without a team, or on
    // a tile that already holds an object.
    if (_tools->ActiveObjectTool.Value() != ObjectTool::Add || !CanPlace() ||
        _session->Map().Objects.ContainsObjectAt(coord))
        return {};
    if (picked == PickedObject::Prop) {
        const SinglePropData::Template& prop = _environment->Props().Find(_tools->SelectedPropIndex.Value());
        return {prop.Picture, prop.Size};
    }
    // The iterator is dereferenced as it is, so a kind that can be picked needs a row in
    // PickedObjectLooks.
    const PickedObjectLook& look = *std::ranges::find(PickedObjectLooks, picked, &PickedObjectLook::Object);
    // The same product as in MapObjectFactory, 2.6 times GeyserScale, so the ghost is as high as
    // the patch that a press creates.
    const float size = picked == PickedObject::ResourcePatch ? GeyserScale(_tools->Amount.Value()) : 1;
    return {FindPicture(Object(), look.Picture), look.Height * size};
}

bool ObjectPlacer::CanPlace() const
{
    return _tools->ActiveObject.Value() != PickedObject::Nexus || _tools->ActiveTeam.Value() != QvSim::TeamNumber::None;
}

void ObjectPlacer::Erase(TileCoord coord)
{
    if (!_session->Map().Objects.ContainsObjectAt(coord))
        return;
    // The step lives for this press alone, so one undo takes back one press. An empty tile has
    // returned above and leaves no step behind.
    MapEditorUndoManager::Step step;
    _undoManager->KeepObjects(step);
    _session->Map().Objects.RemoveAt(coord);
}

// What stood there makes room.
void ObjectPlacer::Add(TileCoord coord)
{
    // Refused before anything is kept or removed: a nexus without a team neither clears the tile
    // nor adds an undo step.
    if (!CanPlace())
        return _ui->Tell("Choose below what to place.");
    const int team = _tools->ActiveTeam.Value().Value;

    // One step covers the removal of what stood here, the new object and, for a nexus, the removal
    // of the team's earlier one.
    MapEditorUndoManager::Step step;
    _undoManager->KeepObjects(step);
    MapObjectManager& objects = _session->Map().Objects;
    objects.RemoveAt(coord);
    switch (_tools->ActiveObject.Value()) {
    case PickedObject::Nexus:
        return PlaceNexus(coord, team);
    case PickedObject::TowerSlot:
        objects.Create(QvSim::MODBuildSlot(coord, team, "", team != 0, false, 0));
        return;
    case PickedObject::ResourcePatch:
        objects.Create(QvSim::MODResourceGeyser(coord, team, "", _tools->Amount.Value(), false));
        return;
    case PickedObject::GorvaldArea:
        objects.Create(QvSim::MODGorvaldArea(coord, team));
        return;
    case PickedObject::Prop:
        objects.Create(
            QvSim::MODProp(coord, _tools->SelectedPropIndex.Value(), 0, _session->Map().Tiles.GetTile(coord)));
        return;
    case PickedObject::Waypoint:
        objects.Create(QvSim::MODWaypoint(coord, 0, ""));
        return;
    }
}

// A team has one.
void ObjectPlacer::PlaceNexus(TileCoord coord, int team)
{
    // Relies on the step that Add has opened. The search must come before Create, or it could find
    // the new nexus. If team 1 has a nexus on another tile, a press here in effect moves it.
    MapObjectManager& objects = _session->Map().Objects;
    const auto isOfTeam = [team](const MapObjectNexus& nexus) { return nexus.Data.TeamNumber == team; };
    if (const MapObjectNexus* before = objects.Nexii().TryFindWhere(isOfTeam))
        objects.Remove(*before);
    objects.Create(QvSim::MODNexus(coord, team, QvSim::NexusResourcePatchLocation::DownLeft));
}
} // namespace QvEd
