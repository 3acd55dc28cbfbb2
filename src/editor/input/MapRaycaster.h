#pragma once
#include "data/maps/TileCoord.h"
#include "engine/math/Vector2.h"

#include <optional>

class Camera;
class Container;

namespace QvEd
{
class MapEditorSession;

class MapRaycaster
{
public:
    explicit MapRaycaster(Container& services);

    // The tile of the map that is seen there. Its far edges belong to the last row and column.
    std::optional<QvSim::TileCoord> TryGetConstrainedTileCoord(Vector2 screenPosition) const;

private:
    const Camera& _camera;
    MapEditorSession& _session;
};
} // namespace QvEd
