#include "stage/ground/SinglePropData.h"

#include "base/Log.h"
#include "data/Record.h"
#include "data/maps/TileTypeEncoder.h"
#include "engine/assets/Assets.h"
#include "schema/places_generated.h"

using QvSim::TileTerrainType;

SinglePropData::SinglePropData(Assets& assets, const Data::ArenaEnvironmentData& environment)
    : Tileset(environment.Name()->str()),
      PitHeight(environment.PitHeight()),
      PathHeight(environment.PathHeight()),
      GroundHeight(environment.GroundHeight()),
      CliffHeight(environment.CliffHeight())
{
    for (const Data::PropTemplateData* prop : *environment.PropTemplates())
        PropTemplates.push_back({prop->Name()->str(), assets.Get<Picture>(prop->Picture()->string_view()), prop->Size(),
                                 prop->Shadow(), prop->Sways()});
}

const SinglePropData::Template& SinglePropData::Find(int propSlotIndex) const
{
    if (propSlotIndex >= 0 && std::size_t(propSlotIndex) < PropTemplates.size())
        return PropTemplates[std::size_t(propSlotIndex)];
    Log::Error("MISSING PROP FOUND IN TILESET: " + Tileset + "! Reverting to default prop.");
    return PropTemplates.front();
}

float SinglePropData::HeightOn(std::uint16_t encodedTile) const
{
    switch (QvSim::TileTypeEncoder::Decode(encodedTile).TileType) {
    case TileTerrainType::Pit:
        return PitHeight;
    case TileTerrainType::Path:
        return PathHeight;
    case TileTerrainType::Ground:
        return GroundHeight;
    case TileTerrainType::Cliff:
        return CliffHeight;
    default:
        return 0;
    }
}
