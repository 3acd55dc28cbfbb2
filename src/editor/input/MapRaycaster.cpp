/*
 * Turns a place on the screen into a point on the ground, and that into a tile of the session's
 * map. The tile lookups go through GetGroundPos and keep no result, so each answer holds for the
 * camera as it stands at the call. A tile is one unit wide and deep.
 */
#include "editor/input/MapRaycaster.h"

#include "editor/map/MapEditorSession.h"
#include "engine/container/Container.h"
#include "engine/input/Input.h"
#include "stage/input/GroundPoint.h"

#include <cmath>

namespace QvEd
{
MapRaycaster::MapRaycaster(Container& services)
    : _camera(services.Get<Camera>()), _input(services.Get<Input>()), _session(services.Get<MapEditorSession>())
{
}

Vector3 MapRaycaster::GetGroundPos(Vector2 screenPosition) const
{
    return GroundPoint(_camera, screenPosition);
}

std::optional<TileCoord> MapRaycaster::TryGetConstrainedTileCoord(Vector2 screenPosition) const
{
    const TileMap& tiles = _session.Map().Tiles;
    const Vector3 ground = GetGroundPos(screenPosition);
    // Sorted out before the cast, which rounds towards zero: -0.5 would become 0 and pass for the
    // first column.
    if (ground.X < 0 || ground.Z < 0 || ground.X > float(tiles.Width()) || ground.Z > float(tiles.Depth()))
        return std::nullopt;
    // On a map 10 tiles wide, X = 10.0 passes the check above and becomes 9, the last column.
    return TileCoord(std::min(int(ground.X), tiles.Width() - 1), std::min(int(ground.Z), tiles.Depth() - 1));
}

std::optional<TileCoord> MapRaycaster::TryGetHoveredTile() const
{
    return TryGetConstrainedTileCoord(_input.Mouse().Position);
}

TileCoord MapRaycaster::GetUnconstrainedTileCoord(Vector2 screenPosition) const
{
    const Vector3 ground = GetGroundPos(screenPosition);
    // Rounded down, so that -0.5 gives tile -1 beside the map and not tile 0.
    return {int(std::floor(ground.X)), int(std::floor(ground.Z))};
}
} // namespace QvEd
