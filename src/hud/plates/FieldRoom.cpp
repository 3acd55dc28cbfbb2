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
constexpr Rectangle SlugLooks{-0.4f, 0, 0.8f, 1};

// What it costs to hide a pixel.
constexpr float OfNexus = 20;
constexpr float OfCards = 8;
constexpr float OfPlate = 20;   // itself, beyond the edge
constexpr float OfBuilding = 1; // and of each slug: a fight is worth seeing

Rectangle AreaOf(const QvSim::BaseEntity& entity, const Rectangle& looks, const CameraView& view)
{
    const Vector3 place = FixUtil::ToVec3(entity.Position);
    const auto foot = view.WorldToScreen(place);
    if (!foot)
        return {};
    const float unit = view.PixelsPerUnit(view.Depth(place));
    return Rectangle::Between(*foot + looks.Lower() * unit, *foot + looks.Upper() * unit);
}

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

Vector2 FieldRoom::FindRoom(Vector2 size, std::span<const Vector2> middles) const
{
    const CameraView view = _camera->View();
    std::vector<Rectangle> cards = _cards->CoveredAreas(), nexuses, others;
    for (const QvSim::Nexus& nexus : _world->Querier->Bases.GetNexuses())
        nexuses.push_back(AreaOf(nexus, NexusLooks, view));
    for (const QvSim::TowerSlot& slot : _world->Querier->Bases.GetTowerSlots())
        others.push_back(AreaOf(slot, slot.HasTower() ? TowerLooks : SlotLooks, view));
    for (const QvSim::UnitAgent& slug : _world->Querier->Units.GetAllUnits())
        others.push_back(AreaOf(slug, SlugLooks, view));

    Vector2 best;
    float least = std::numeric_limits<float>::max();
    for (const Vector2& middle : middles) {
        const Rectangle plate = Rectangle::Around(middle, size);
        float cost = OfPlate * (size.X * size.Y - Overlap(plate, _screen->SafeArea()));
        for (const auto& [areas, weight] : {std::pair{&nexuses, OfNexus}, {&cards, OfCards}, {&others, OfBuilding}})
            for (const Rectangle& area : *areas)
                cost += weight * Overlap(plate, area);
        if (cost < least) {
            least = cost;
            best = middle;
        }
    }
    return best;
}
