/*
 * Keeps the drawn ground in step with the session's map. One changed tile is redrawn alone, while
 * another map or environment lays the whole ground again.
 */
#include "editor/view/MapDrawer.h"

#include "editor/map/MapEditorEnvironmentProvider.h"
#include "editor/map/MapEditorSession.h"
#include "engine/container/Container.h"
#include "stage/ground/MapGround.h"

namespace QvEd
{
void MapDrawer::Inject(Container& services)
{
    _session = &services.Get<MapEditorSession>();
    _environment = &services.Get<MapEditorEnvironmentProvider>();
}

void MapDrawer::Start()
{
    // Made before the subscriptions, since their handlers use it.
    _ground = &Object().AddChild("Ground").Add<MapGround>();
    _session->OnMapChanged.Subscribe([this] { Rebuild(); }).AddTo(*this);
    _environment->OnEnvironmentChanged.Subscribe([this] { Rebuild(); }).AddTo(*this);
    _session->Map()
        .Tiles.OnTileChanged.Subscribe([this](TileCoord coord, std::uint16_t) { _ground->Redraw(coord.X, coord.Z); })
        .AddTo(*this);
    Rebuild();
}

void MapDrawer::Rebuild()
{
    const TileMap& tiles = _session->Map().Tiles;
    // Reads from the session's tiles by reference, not from a copy.
    const auto at = [&tiles](int x, int z) { return tiles.GetTile(x, z); };
    _ground->Lay({tiles.Width(), tiles.Depth(), at}, _environment->Environment());
}
} // namespace QvEd
