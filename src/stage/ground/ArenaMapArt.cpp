#include "stage/ground/ArenaMapArt.h"

#include "data/maps/MapObjectData.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "stage/ground/ArenaProp.h"
#include "stage/ground/SinglePropData.h"

void BuildMapArt(SceneObject& place, MapGround::Tiles tiles, std::span<const QvSim::MODProp> props,
                 const Data::ArenaEnvironmentData& environment)
{
    place.AddChild("Ground").Add<MapGround>().Lay(std::move(tiles), environment);
    const SinglePropData looks(place.Services().Get<Assets>(), environment);
    SceneObject& all = place.AddChild("Props");
    for (const QvSim::MODProp& prop : props)
        ArenaProp::AddTo(all, prop, looks);
}
