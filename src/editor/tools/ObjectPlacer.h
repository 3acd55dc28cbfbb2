#pragma once
#include "data/maps/TileCoord.h"
#include "editor/map/MapEditorUndoManager.h"
#include "engine/scene/Component.h"

namespace QvEd
{
class MapEditorUI;
class MapTouchCatcher;
class TileHighlighter;
struct MapEditorTools;

// Places, erases and opens what stands on the map. One undo takes a press back.
class ObjectPlacer final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

private:
    void Erase(QvSim::TileCoord coord);
    void Add(QvSim::TileCoord coord);
    void PlaceNexus(QvSim::TileCoord coord, int team);

    MapEditorSession* _session = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    const MapEditorTools* _tools = nullptr;
    const MapTouchCatcher* _touch = nullptr;
    TileHighlighter* _highlighter = nullptr;
    MapEditorUI* _ui = nullptr;
};
} // namespace QvEd
