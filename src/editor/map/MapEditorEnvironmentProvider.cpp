/*
 * Remembers which environment is shown and holds a copy of the prop heights for each one shown so
 * far. Reading and setting a height both work on the copy of the present one, which
 * LoadEnvironment has to have made before.
 */
#include "editor/map/MapEditorEnvironmentProvider.h"

#include "schema/places_generated.h"

using QvSim::TileTerrainType;

namespace QvEd
{
namespace
{
const std::string Usual = "env_meadow";
} // namespace

MapEditorEnvironmentProvider::MapEditorEnvironmentProvider(const ArenaEnvironments& all, Assets& assets)
    : _all(all), _assets(assets)
{
    // Without the usual one the first is taken, so there has to be at least one.
    LoadEnvironment(all.TryGet(Usual) ? Usual : all.Keys().front());
}

void MapEditorEnvironmentProvider::LoadEnvironment(const std::string& id)
{
    _id = id;
    // Environment() looks up _id, which therefore is set first. An entry that exists is left
    // alone, so changed heights survive a switch to another environment and back.
    _props.try_emplace(id, _assets, Environment());
    OnEnvironmentChanged.Publish();
}

float SinglePropData::* MapEditorEnvironmentProvider::HeightOf(TileTerrainType terrain)
{
    switch (terrain) {
    case TileTerrainType::Pit:
        return &SinglePropData::PitHeight;
    case TileTerrainType::Path:
        return &SinglePropData::PathHeight;
    case TileTerrainType::Cliff:
        return &SinglePropData::CliffHeight;
    default:
        return &SinglePropData::GroundHeight;
    }
}

float MapEditorEnvironmentProvider::HeightOn(TileTerrainType terrain) const
{
    return Props().*HeightOf(terrain);
}

void MapEditorEnvironmentProvider::SetHeightOn(TileTerrainType terrain, float height)
{
    _props.at(_id).*HeightOf(terrain) = height;
    OnHeightsChanged.Publish();
}
} // namespace QvEd
