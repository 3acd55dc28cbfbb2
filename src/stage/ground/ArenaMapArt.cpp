/*
 * Puts together what a map looks like as three children of the place: the ground, drifting air if
 * the environment has a picture for it, and the props. The ground comes first and needs no prop
 * data.
 */
#include "stage/ground/ArenaMapArt.h"

#include "base/Log.h"
#include "data/maps/MapObjectData.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "schema/design_generated.h"
#include "stage/ground/ArenaProp.h"
#include "stage/ground/DriftingAir.h"
#include "stage/ground/SinglePropData.h"

void BuildMapArt(SceneObject& place, MapGround::Tiles tiles, std::span<const QvSim::MODProp> props,
                 const Data::ArenaEnvironmentData& environment)
{
    place.AddChild("Ground").Add<MapGround>().Lay(std::move(tiles), environment);
    Assets& assets = place.Services().Get<Assets>();
    const std::string air = Data::Text(environment.TileFolder()) + "air";
    if (assets.Contents().Find(air))
        place.AddChild("Air").Add<DriftingAir>(assets.Get<Picture>(air));
    const SinglePropData looks(assets, environment);
    // Without any templates there is nothing to build props from, so this ends here with an error
    // in the log; ground and air stay.
    if (looks.PropTemplates.empty())
        return Log::Error("CANNOT FIND ANY PROP DATA FOR TILESET: " + looks.Tileset +
                          "! CHECK PropAssetList FOR MISSING DATA.");
    SceneObject& all = place.AddChild("Props");
    for (const QvSim::MODProp& prop : props)
        ArenaProp::AddTo(all, prop, looks);
}
