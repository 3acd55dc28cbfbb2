#pragma once
#include "data/maps/TileCoord.h"
#include "editor/map/MapEditorUndoManager.h"
#include "engine/scene/Component.h"

#include <optional>

namespace QvEd
{
class MapTouchCatcher;
class TileHighlighter;
struct MapEditorTools;

// Paints the chosen terrain wherever the pointer is held. A stroke has no gaps, however fast the hand is, and one undo
// takes all of it back.
class TerrainPainter final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

private:
    void PaintTo(QvSim::TileCoord coord);
    void SetTile(QvSim::TileCoord coord);

    MapEditorSession* _session = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    const MapEditorTools* _tools = nullptr;
    const MapTouchCatcher* _touch = nullptr;
    TileHighlighter* _highlighter = nullptr;
    MapEditorUndoManager::Step _stroke;
    std::optional<QvSim::TileCoord> _last; // of this stroke
};
} // namespace QvEd
