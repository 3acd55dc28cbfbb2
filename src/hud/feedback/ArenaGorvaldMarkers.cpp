#include "hud/feedback/ArenaGorvaldMarkers.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "sim/entities/Gorvald.h"
#include "sim/entities/TowerSlot.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
constexpr float MarkerHeight = 0.55f;
constexpr float OverSlot = 0.9f;
constexpr float OverTower = 2.5f;
constexpr float OverNexus = 3.9f;
} // namespace

void ArenaGorvaldMarkers::Inject(Container& services)
{
    _battle = &services.Get<ArenaController>();
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<SimWorld>();
}

void ArenaGorvaldMarkers::Awake()
{
    _battle->UpdateAppearance().Subscribe([this] { Refresh(); }).AddTo(*this);
}

void ArenaGorvaldMarkers::Refresh()
{
    std::size_t shown = 0;
    for (const Gorvald& gorvald : _world->Querier->Bases.GetAllGorvalds()) {
        const SimPlayer* owner = gorvald.Owner().TryGetPlayerOwner();
        const ArenaPlayerConfig* player = owner ? _teams->GetArenaPlayerConfig(owner->PlayerNumber) : nullptr;
        if (!gorvald.IsAlive() || !player)
            continue;
        SpriteRenderer& marker = NeedMarker(shown++);
        marker.Picture = player->Colors->SpriteGorvaldSlotIcon;
        marker.Object().SetPosition(PlaceFor(gorvald));
    }
    for (std::size_t i = 0; i < _markers.size(); ++i)
        _markers[i]->SetEnabled(i < shown);
}

Vector3 ArenaGorvaldMarkers::PlaceFor(const Gorvald& gorvald) const
{
    float height = OverNexus;
    for (const TowerSlot& slot : _world->Querier->Bases.GetTowerSlots())
        if (slot.Position == gorvald.Position)
            height = slot.HasTower() ? OverTower : OverSlot;
    float aside = 0;
    for (const Gorvald& other : _world->Querier->Bases.GetAllGorvalds()) {
        if (&other == &gorvald)
            break;
        if (other.IsAlive() && other.Position == gorvald.Position)
            aside += MarkerHeight;
    }
    return FixUtil::ToVec3(gorvald.Position) + Vector3{aside, height, 0};
}

SpriteRenderer& ArenaGorvaldMarkers::NeedMarker(std::size_t index)
{
    if (index == _markers.size()) {
        auto& marker = Object().AddChild("Marker").Add<SpriteRenderer>(nullptr, MarkerHeight);
        marker.Layer = WorldLayer::Above;
        marker.Pivot = {0.5f, 0};
        _markers.push_back(&marker);
    }
    return *_markers[index];
}
