#pragma once
#include "data/maps/MapObjectManager.h"

#include <cstdint>
#include <variant>

namespace QvEd
{
class MapEditorSession;

using TerrainUndoSnapshot = std::vector<std::uint16_t>; // all encoded tiles
using ObjectUndoSnapshot = AllMapObjects;
using UndoSnapshot = std::variant<TerrainUndoSnapshot, ObjectUndoSnapshot>;

// What the map was like before each of the last steps. Before a tool changes something it keeps a snapshot under a step
// of its own: as long as nothing else comes between, all that it does under that step is undone at once.
//
//     MapEditorUndoManager::Step _stroke;      // a new one for each press
//     _undoManager->KeepTerrain(_stroke);
//     _session->Map().Tiles.SetTileSolid(…);
class MapEditorUndoManager
{
public:
    struct Step {
        unsigned Number = 0;
    };
    static constexpr std::size_t MaxHistorySlots = 50;

    explicit MapEditorUndoManager(MapEditorSession& session);

    Event<> OnHistoryChanged;
    Event<> OnUndone;

    void KeepTerrain(Step& step);
    void KeepObjects(Step& step);

    bool CanUndo() const { return !_snapshots.empty(); }
    unsigned NewestStep() const { return CanUndo() ? _snapshots.back().Number : 0; }
    void Undo(); // the newest step, which then is gone
    void ClearAllUndoHistory();

private:
    struct Kept {
        unsigned Number;
        UndoSnapshot Snapshot;
    };
    void Keep(Step& step, UndoSnapshot snapshot);

    MapEditorSession& _session;
    std::vector<Kept> _snapshots; // oldest first
    unsigned _lastNumber = 0;
};
} // namespace QvEd
