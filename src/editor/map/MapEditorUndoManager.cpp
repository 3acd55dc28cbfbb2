/*
 * Keeps full copies of either the tiles or the objects, taken before a change, and puts the newest
 * one back on Undo. Keep gives a step its number; while that number is the newest, more calls with
 * the same step add nothing, so a whole stroke is undone at once. The history is cleared when the
 * session shows another map.
 */
#include "editor/map/MapEditorUndoManager.h"

#include "base/Log.h"
#include "editor/map/MapEditorSession.h"

namespace QvEd
{
MapEditorUndoManager::MapEditorUndoManager(MapEditorSession& session) : _session(session)
{
    _session.OnMapChanged.Subscribe([this] { ClearAllUndoHistory(); });
}

void MapEditorUndoManager::KeepTerrain(Step& step)
{
    // CanUndo is asked first because a fresh step and an empty history both have the number 0, and
    // the first snapshot would be skipped.
    if (!CanUndo() || NewestStep() != step.Number)
        Keep(step, _session.Map().Tiles.EncodedTiles());
}

void MapEditorUndoManager::KeepObjects(Step& step)
{
    if (!CanUndo() || NewestStep() != step.Number)
        Keep(step, _session.Map().Objects.Records());
}

void MapEditorUndoManager::Keep(Step& step, UndoSnapshot snapshot)
{
    if (_snapshots.size() > MaxHistorySlots)
        _snapshots.erase(_snapshots.begin());
    step.Number = ++_lastNumber;
    _snapshots.push_back({step.Number, std::move(snapshot)});
    OnHistoryChanged.Publish();
}

void MapEditorUndoManager::Undo()
{
    if (!CanUndo())
        return Log::Detail("Nothing to undo!");
    const UndoSnapshot snapshot = std::move(_snapshots.back().Snapshot);
    _snapshots.pop_back();
    if (const auto* tiles = std::get_if<TerrainUndoSnapshot>(&snapshot))
        _session.Map().Tiles.Restore(*tiles);
    else
        _session.Map().Objects.Restore(std::get<ObjectUndoSnapshot>(snapshot));
    OnHistoryChanged.Publish();
    OnUndone.Publish();
}

void MapEditorUndoManager::ClearAllUndoHistory()
{
    // _lastNumber goes on counting, so a step from before can't be taken for a newer one.
    _snapshots.clear();
    OnHistoryChanged.Publish();
}
} // namespace QvEd
