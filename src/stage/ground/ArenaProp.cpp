/*
 * Builds one prop of a map as a child object, from the template that its slot number finds. AddTo
 * creates the object and has SetupProp add picture, shadow and movement to it; SetHeight can later
 * move it up or down when its terrain changes.
 */
#include "stage/ground/ArenaProp.h"

#include "data/maps/MapObjectData.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "stage/crowd/ShineThrough.h"
#include "stage/ground/ObjectTransformRandomizer.h"
#include "stage/ground/SinglePropData.h"
#include "stage/ground/Swaying.h"
#include "stage/ground/TileHelper.h"

namespace
{
constexpr float SecondsToSway = 4.8f;
} // namespace

ArenaProp& ArenaProp::AddTo(SceneObject& parent, const QvSim::MODProp& prop, const SinglePropData& props)
{
    // The component is added while the child is being set up, so Get finds it on the finished
    // object.
    return *parent
                .AddChild(props.Find(prop.PropSlotIndex).Name,
                          [&](SceneObject& object) { object.Add<ArenaProp>().SetupProp(prop, props); })
                .Get<ArenaProp>();
}

void ArenaProp::SetupProp(const QvSim::MODProp& prop, const SinglePropData& props)
{
    const SinglePropData::Template& look = props.Find(prop.PropSlotIndex);
    Object().SetLocalPosition(TileHelper::CenterOfTile(prop.Coord(), props.HeightOn(prop.TerrainTile)));
    // Rotations below 180 leave the picture as it is: 90 looks like 0, and 270 like 180.
    if (prop.PropRotation >= 180) // a drawn thing can only be turned round
        Object().SetLocalScale({-1, 1, 1});
    auto& variety = Object().Add<ObjectTransformRandomizer>();
    variety.LeastScale = 0.85f;
    variety.MostScale = 1.15f;
    variety.DoScaleRotate();
    if (look.Shadow > 0)
        RingRenderer::AddShadow(Object(), look.Shadow);
    Object().Add<SpriteRenderer>(look.Picture, look.Size);
    // ShineThrough takes the SpriteRenderer from this same object, so the picture is added before
    // it.
    if (look.Shadow > 0) // it is high enough to hide somebody
        Object().Add<ShineThrough>();
    // The last number depends on the tile, so that neighbours don't all move alike: tile 2, 1
    // gives 7 * 0.055 = 0.385.
    if (look.Sways > 0)
        Object().Add<Swaying>(look.Sways, SecondsToSway, float(prop.TileX * 3 + prop.TileZ) * 0.055f);
}

void ArenaProp::SetHeight(const SinglePropData& props, std::uint16_t encodedTile)
{
    const Vector3 place = Object().LocalPosition();
    Object().SetLocalPosition({place.X, props.HeightOn(encodedTile), place.Z});
}
