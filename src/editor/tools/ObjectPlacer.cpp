#include "editor/tools/ObjectPlacer.h"

#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorSession.h"
#include "editor/tools/MapEditorTools.h"
#include "editor/view/TileHighlighter.h"
#include "editor/windows/MapEditorUI.h"
#include "engine/container/Container.h"

namespace QvEd
{
void ObjectPlacer::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _undoManager = &services.Get<MapEditorUndoManager>();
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
        _highlighter->HighlightTile(*cursor.Coord);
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

void ObjectPlacer::Erase(TileCoord coord)
{
    if (!_session->Map().Objects.ContainsObjectAt(coord))
        return;
    MapEditorUndoManager::Step step;
    _undoManager->KeepObjects(step);
    _session->Map().Objects.RemoveAt(coord);
}

// What stood there makes room.
void ObjectPlacer::Add(TileCoord coord)
{
    const int team = _tools->ActiveTeam.Value().Value;
    const PickedObject picked = _tools->ActiveObject.Value();
    if (picked == PickedObject::None || (picked == PickedObject::Nexus && team == 0))
        return _ui->Tell("Choose below what to place.");

    MapEditorUndoManager::Step step;
    _undoManager->KeepObjects(step);
    MapObjectManager& objects = _session->Map().Objects;
    objects.RemoveAt(coord);
    switch (picked) {
    case PickedObject::Nexus:
        return PlaceNexus(coord, team);
    case PickedObject::TowerSlot:
        objects.Create(QvSim::MODBuildSlot(coord, team, "", team != 0, false, 0));
        return;
    case PickedObject::ResourcePatch:
        objects.Create(QvSim::MODResourceGeyser(coord, team, "", QvSim::ResourcePatchAmount::Medium, false));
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
    case PickedObject::None:
        return;
    }
}

// A team has one.
void ObjectPlacer::PlaceNexus(TileCoord coord, int team)
{
    MapObjectManager& objects = _session->Map().Objects;
    const auto isOfTeam = [team](const MapObjectNexus& nexus) { return nexus.Data.TeamNumber == team; };
    if (const MapObjectNexus* before = objects.Nexii().TryFindWhere(isOfTeam))
        objects.Remove(*before);
    objects.Create(QvSim::MODNexus(coord, team, QvSim::NexusResourcePatchLocation::DownLeft));
}
} // namespace QvEd
