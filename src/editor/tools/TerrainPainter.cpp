/*
 * Paints the selected terrain while the pointer is held. Update starts a new undo step at each
 * press and passes the pointer's tile to PaintTo, which fills the line from the tile reached last.
 * SetTile writes each tile of that line, and all of them share the stroke's step.
 */
#include "editor/tools/TerrainPainter.h"

#include "editor/input/MapTouchCatcher.h"
#include "editor/map/MapEditorSession.h"
#include "editor/tools/MapEditorTools.h"
#include "editor/view/TileHighlighter.h"
#include "engine/container/Container.h"

namespace QvEd
{
void TerrainPainter::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _undoManager = &services.Get<MapEditorUndoManager>();
    _tools = &services.Get<MapEditorTools>();
    _touch = &services.Get<MapTouchCatcher>();
    _highlighter = &services.Get<TileHighlighter>();
}

void TerrainPainter::Update()
{
    const MapCursorInfo& cursor = _touch->CurrentInfo();
    if (cursor.OnPressed)
        _stroke = {};
    // A pointer that leaves the map and comes back, still held, starts a new line instead of
    // drawing one across the gap. The stroke's undo step stays the same.
    if (cursor.OnPressed || !cursor.Coord)
        _last.reset();
    if (_tools->ActiveTool.Value() != MapEditorTool::Terrain || !_tools->IsHoldingOne() || !cursor.Coord)
        return;
    _highlighter->HighlightTile(*cursor.Coord);
    if (cursor.Pressing)
        PaintTo(*cursor.Coord);
}

void TerrainPainter::PaintTo(TileCoord coord)
{
    const TileCoord from = _last.value_or(coord);
    // The longer axis sets the number of steps, so neighbouring tiles of the line touch at least
    // at a corner. From (2, 3) to (6, 5) there are 4 steps: (2, 3), (3, 4), (4, 4), (5, 5), (6,
    // 5).
    const int steps = std::max(std::abs(coord.X - from.X), std::abs(coord.Z - from.Z));
    for (int i = 0; i <= steps; ++i) {
        const float share = steps == 0 ? 1 : float(i) / float(steps);
        SetTile({int(std::lround(Lerp(float(from.X), float(coord.X), share))),
                 int(std::lround(Lerp(float(from.Z), float(coord.Z), share)))});
    }
    _last = coord;
}

void TerrainPainter::SetTile(TileCoord coord)
{
    const TileTerrainType terrain = _tools->SelectedTerrain.Value();
    TileMap& tiles = _session->Map().Tiles;
    // A tile that already has this terrain is left alone, so a stroke that changes nothing keeps
    // nothing to undo.
    if (tiles.GetTile(coord) == QvSim::TileTypeEncoder::Encode(terrain, {}, {}))
        return;
    _undoManager->KeepTerrain(_stroke);
    tiles.SetTileSolid(coord, terrain);
}
} // namespace QvEd
