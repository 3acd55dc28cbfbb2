#include "stage/places/Place.h"

#include "data/Record.h"
#include "engine/assets/Assets.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Scene.h"
#include "schema/places_generated.h"
#include "stage/ground/Swaying.h"
#include "stage/places/GroundShape.h"
#include "stage/places/Steaming.h"
#include "stage/places/Tide.h"

#include <stdexcept>

namespace
{
constexpr float SecondsToSway = 2.4f;
constexpr Rectangle Beach{-0.5f, -0.5f, 1, 1}; // around a point of the shore
constexpr float SmallestLandmark = 2;          // in tiles: entrances and islands
constexpr float TowardsViewer = 45;            // degrees: right and away are those of the picture

std::vector<Vector2> ReadPoints(const flatbuffers::Vector<float>& numbers)
{
    std::vector<Vector2> points;
    for (flatbuffers::uoffset_t i = 0; i + 1 < numbers.size(); i += 2)
        points.push_back({numbers[i], numbers[i + 1]});
    return points;
}

void AddShape(SceneObject& ground, const Data::PlaceShapeData& shape, int order)
{
    std::vector<Vector2> points = ReadPoints(*shape.Points());
    const Color color = Color::Hex(shape.Color());
    const bool isArea = shape.Width() == 0, isRing = !isArea && points.front() == points.back();
    if (isRing)
        points.pop_back();
    const std::vector<Vector2> line = GroundShape::Smooth(points, isArea || isRing);
    Mesh mesh = isArea ? GroundShape::Area(line, color) : GroundShape::Path(line, isRing, shape.Width(), color);
    const float halfWidth = mesh.Bounds().Upper.X - mesh.Bounds().Center().X;
    SceneObject& object = ground.AddChild("Shape");
    auto& renderer = object.Add<MeshRenderer>(std::make_shared<const Mesh>(std::move(mesh)),
                                              std::vector{std::make_shared<Material>()});
    renderer.Layer = WorldLayer::Ground;
    renderer.Order = order;
    if (shape.Breath() > 0)
        object.Add<Tide>(shape.Breath() / halfWidth);
}
} // namespace

Place& Place::AddTo(Scene& scene, const Data::PlaceData& place)
{
    return *scene.AddObject("Place", [&](SceneObject& object) { object.Add<Place>().Build(place); }).Get<Place>();
}

void Place::Build(const Data::PlaceData& place)
{
    Container& services = Object().Services();
    services.Get<Camera>().Background = Color::Hex(place.SeaColor());
    Object().SetPosition(Middle);
    Object().SetLocalRotation(Quaternion::Euler(0, TowardsViewer, 0));
    for (const Vector2& seat : ReadPoints(*place.Seats()))
        _seats.push_back(At(seat));
    for (const Vector2& seat : ReadPoints(place.LargeSeats() ? *place.LargeSeats() : *place.Seats()))
        _largeSeats.push_back(At(seat));
    for (const Data::PlaceShapeData* shape : *place.Ground())
        if (shape->Width() == 0 && shape->Breath() == 0)
            for (const Vector2& point : ReadPoints(*shape->Points()))
                _shore.push_back(point);

    SceneObject& ground = Object().AddChild("Ground");
    int order = 0;
    for (const Data::PlaceShapeData* shape : *place.Ground())
        AddShape(ground, *shape, order++);

    for (const Data::PlaceObjectData* thing : *place.Objects()) {
        SceneObject& object = Object().AddChild(thing->Name()->str());
        object.SetLocalPosition({thing->Right(), 0, thing->Away()});
        if (thing->Shadow() > 0)
            RingRenderer::AddShadow(object, thing->Shadow());
        if (!thing->Picture())
            continue;
        const PicturePtr picture = services.Get<Assets>().Get<Picture>(thing->Picture()->string_view());
        auto& sprite = object.Add<SpriteRenderer>(picture, thing->Size());
        sprite.Pivot.Y = thing->Feet();
        if (thing->Mirrored())
            object.SetLocalScale({-1, 1, 1});
        if (thing->Sways() > 0)
            object.Add<Swaying>(thing->Sways(), SecondsToSway, thing->Right() * 0.3f);
        if (const auto* steam = thing->SteamsAt())
            object.Add<Steaming>(ReadPoints(*steam).at(0));
    }
}

SceneObject& Place::Find(std::string_view name) const
{
    if (SceneObject* found = Object().Find(name))
        return *found;
    throw std::runtime_error("Nothing in this place is called " + std::string(name) + ".");
}

std::vector<Landmark> Place::Landmarks() const
{
    std::vector<Landmark> landmarks;
    for (const auto along : {&Vector2::X, &Vector2::Y}) {
        const auto [first, last] = std::ranges::minmax_element(_shore, {}, along);
        landmarks.push_back({At(*first), Beach});
        landmarks.push_back({At(*last), Beach});
    }
    for (const auto& thing : Object().Children())
        if (const auto* sprite = thing->Get<SpriteRenderer>(); sprite && sprite->Height >= SmallestLandmark) {
            const float half = sprite->Height / 2;
            landmarks.push_back({thing->Position(), {-half, -half, sprite->Height, half + sprite->Height}});
        }
    return landmarks;
}

Box Place::Bounds() const
{
    Box bounds{Middle, Middle};
    for (const Vector2& point : _shore) {
        const Vector3 place = At(point);
        bounds.Lower = {std::min(bounds.Lower.X, place.X), 0, std::min(bounds.Lower.Z, place.Z)};
        bounds.Upper = {std::max(bounds.Upper.X, place.X), 0, std::max(bounds.Upper.Z, place.Z)};
    }
    return bounds;
}

Vector3 Place::At(Vector2 rightAndAway) const
{
    return Object().ToWorld().Point({rightAndAway.X, 0, rightAndAway.Y});
}
