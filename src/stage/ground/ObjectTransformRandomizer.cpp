#include "stage/ground/ObjectTransformRandomizer.h"

#include "base/Random.h"
#include "engine/scene/SceneObject.h"

void ObjectTransformRandomizer::DoScaleRotate()
{
    Vector3 angles = Object().LocalRotation().EulerAngles();
    float& angle = RotationAxis == Axis::X ? angles.X : RotationAxis == Axis::Y ? angles.Y : angles.Z;
    angle += Random::Range(0.0f, RotationRange) - RotationRange / 2;
    Object().SetLocalRotation(Quaternion::Euler(angles));
    const float scale = Random::Range(LeastScale, MostScale);
    Object().SetLocalScale(Object().LocalScale() * Vector3{scale, OnlyScaleXZ ? 1 : scale, scale});
}
