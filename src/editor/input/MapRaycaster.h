#pragma once
#include "data/maps/TileCoord.h"
#include "engine/math/Vector3.h"

#include <optional>

class Camera;
class Container;
class Input;

namespace QvEd
{
class MapEditorSession;

// What of the world is seen at a place of the screen.
class MapRaycaster
{
public:
    explicit MapRaycaster(Container& services);

    Vector3 GetGroundPos(Vector2 screenPosition) const;
    // The tile of the map that is seen there. Its far edges belong to the last row and column.
    std::optional<QvSim::TileCoord> TryGetConstrainedTileCoord(Vector2 screenPosition) const;
    std::optional<QvSim::TileCoord> TryGetHoveredTile() const;                // by the mouse
    QvSim::TileCoord GetUnconstrainedTileCoord(Vector2 screenPosition) const; // also beside the map

private:
    const Camera& _camera;
    const Input& _input;
    MapEditorSession& _session;
};
} // namespace QvEd
