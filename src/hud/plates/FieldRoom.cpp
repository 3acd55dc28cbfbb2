#include "hud/plates/FieldRoom.h"

#include "arena/battle/FixUtil.h"
#include "engine/container/Container.h"
#include "engine/draw/Camera.h"
#include "engine/input/Screen.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"
#include "stage/camera/IFieldCover.h"

#include <algorithm>
#include <limits>

namespace
{
// Around their places, in units of the world.
constexpr Rectangle NexusLooks{-1.7f, -0.4f, 3.4f, 4.5f};
constexpr Rectangle TowerLooks{-0.9f, -0.5f, 1.8f, 3.1f};
constexpr Rectangle SlotLooks{-0.9f, -0.6f, 1.8f, 1.2f};

// What it costs to hide a pixel.
constexpr float OfNexus = 20;
constexpr float OfCards = 8;
constexpr float OfPlate = 20; // itself, beyond the edge
constexpr float OfBuilding = 1;

float Overlap(const Rectangle& a, const Rectangle& b)
{
    const Rectangle both = Intersection(a, b);
    return both.Width * both.Height;
}
} // namespace

void FieldRoom::Inject(Container& services)
{
    _camera = &services.Get<Camera>();
    _screen = &services.Get<Screen>();
    _cards = &services.Get<IFieldCover>();
    _world = &services.Get<QvSim::SimWorld>();
}

bool FieldRoom::IsSeen(const Vector3& place) const
{
    const auto seen = _camera->WorldToScreen(place);
    return seen && _screen->SafeArea().Contains(*seen) &&
           std::ranges::none_of(_cards->CoveredAreas(), [&](const Rectangle& card) { return card.Contains(*seen); });
}

Rectangle FieldRoom::AreaOf(const Vector3& place, const Rectangle& looks) const
{
    const CameraView view = _camera->View();
    const auto foot = view.WorldToScreen(place);
    if (!foot)
        return {};
    const float unit = view.PixelsPerUnit(view.Depth(place));
    return Rectangle::Between(*foot + looks.Lower() * unit, *foot + looks.Upper() * unit);
}

std::vector<Rectangle> FieldRoom::Nexuses() const
{
    std::vector<Rectangle> areas;
    for (const QvSim::Nexus& nexus : _world->Querier->Bases.GetNexuses())
        areas.push_back(AreaOf(FixUtil::ToVec3(nexus.Position), NexusLooks));
    return areas;
}

Vector2 FieldRoom::FindRoom(Vector2 size, std::span<const Vector2> middles) const
{
    const std::vector<Rectangle> nexuses = Nexuses(), cards = _cards->CoveredAreas();
    std::vector<Rectangle> buildings;
    for (const QvSim::TowerSlot& slot : _world->Querier->Bases.GetTowerSlots())
        buildings.push_back(AreaOf(FixUtil::ToVec3(slot.Position), slot.HasTower() ? TowerLooks : SlotLooks));

    Vector2 best;
    float least = std::numeric_limits<float>::max();
    for (const Vector2& middle : middles) {
        const Rectangle plate = Rectangle::Around(middle, size);
        float cost = OfPlate * (size.X * size.Y - Overlap(plate, _screen->SafeArea()));
        for (const auto& [areas, weight] : {std::pair{&nexuses, OfNexus}, {&cards, OfCards}, {&buildings, OfBuilding}})
            for (const Rectangle& area : *areas)
                cost += weight * Overlap(plate, area);
        if (cost < least) {
            least = cost;
            best = middle;
        }
    }
    return best;
}
