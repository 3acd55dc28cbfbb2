#include "editor/input/MapRaycaster.h"

#include "editor/map/MapEditorSession.h"
#include "engine/container/Container.h"
#include "stage/input/GroundPoint.h"

namespace QvEd
{
MapRaycaster::MapRaycaster(Container& services)
    : _camera(services.Get<Camera>()), _session(services.Get<MapEditorSession>())
{
}

std::optional<TileCoord> MapRaycaster::TryGetConstrainedTileCoord(Vector2 screenPosition) const
{
    const TileMap& tiles = _session.Map().Tiles;
    const Vector3 ground = GroundPoint(_camera, screenPosition);
    if (ground.X < 0 || ground.Z < 0 || ground.X > float(tiles.Width()) || ground.Z > float(tiles.Depth()))
        return std::nullopt;
    return TileCoord(std::min(int(ground.X), tiles.Width() - 1), std::min(int(ground.Z), tiles.Depth() - 1));
}
} // namespace QvEd
