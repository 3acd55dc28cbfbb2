#pragma once
#include "engine/math/Box.h"
#include "engine/scene/Component.h"
#include "stage/camera/HomeView.h"

#include <vector>

class Scene;
namespace Data
{
struct PlaceData;
}

// A place to come home to, as a file in content/records/Places describes it. Its ground, its sea and all that stands
// there; whoever makes it a hub finds each thing by its name, and adds what can be done with it:
//
//     Place& place = Place::AddTo(scene, *record);
//     place.Find("zone_mossy_hall").Add<TouchArea>();
class Place final : public Component
{
public:
    static constexpr Vector3 Middle{15, 0, 15};

    static Place& AddTo(Scene& scene, const Data::PlaceData& place);

    SceneObject& Find(std::string_view name) const; // throws when nothing there has that name
    std::vector<Landmark> Landmarks() const;        // for FindHomeView: all that can be entered
    Box Bounds() const;                             // of its land, for a camera
    Vector3 At(Vector2 rightAndAway) const;         // in the world
    // Where slugs rest, the best places first. Large ones have some of their own.
    const std::vector<Vector3>& Seats(bool areLarge = false) const { return areLarge ? _largeSeats : _seats; }

private:
    void Build(const Data::PlaceData& place);
    std::vector<Vector3> _seats, _largeSeats;
    std::vector<Vector2> _shore; // points of all land
};
