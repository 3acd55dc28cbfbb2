#pragma once
#include "data/maps/TileCoord.h"
#include "editor/map/MapEditorUndoManager.h"
#include "editor/view/TileHighlighter.h"
#include "engine/scene/Component.h"

namespace QvEd
{
class MapEditorEnvironmentProvider;
class MapEditorUI;
class MapTouchCatcher;
struct MapEditorTools;

// Places, erases and opens what stands on the map. One undo takes a press back.
class ObjectPlacer final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

private:
    TileGhost GhostAt(QvSim::TileCoord coord) const;
    bool CanPlace() const; // a nexus needs a team
    void Erase(QvSim::TileCoord coord);
    void Add(QvSim::TileCoord coord);
    void PlaceNexus(QvSim::TileCoord coord, int team);

    MapEditorSession* _session = nullptr;
    MapEditorUndoManager* _undoManager = nullptr;
    const MapEditorEnvironmentProvider* _environment = nullptr;
    const MapEditorTools* _tools = nullptr;
    const MapTouchCatcher* _touch = nullptr;
    TileHighlighter* _highlighter = nullptr;
    MapEditorUI* _ui = nullptr;
};
} // namespace QvEd
