#include "hud/feedback/ArenaGorvaldMarkers.h"

#include "arena/battle/ArenaController.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"
#include "look/Build.h"
#include "sim/entities/Gorvald.h"
#include "sim/entities/TowerSlot.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

using namespace QvSim;

namespace
{
constexpr float MarkerHeight = 0.8f;
constexpr float OverSlot = 0.9f;
constexpr float OverTower = 3.3f; // and its health with stars
constexpr float OverNexus = 4.1f;
} // namespace

void ArenaGorvaldMarkers::Inject(Container& services)
{
    _teams = &services.Get<ArenaTeamManager>();
    _world = &services.Get<SimWorld>();
    services.Get<ArenaController>().UpdateAppearance().Subscribe([this] { Refresh(); }).AddTo(*this);
    services.Get<IReadOnlyArenaObservables>()
        .IsGameOver()
        .Subscribe([this](bool isOver) { Object().SetActive(!isOver); })
        .AddTo(*this);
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
        _markers[i]->Object().SetActive(i < shown);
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
        SceneObject& sign = Object().AddChild("Marker");
        const auto add = [](SceneObject& object, PicturePtr picture, float height) -> SpriteRenderer& {
            auto& sprite = object.Add<SpriteRenderer>(std::move(picture), height);
            sprite.Layer = WorldLayer::Above;
            sprite.Pivot = {0.5f, 0.5f};
            return sprite;
        };
        _markers.push_back(&add(sign, nullptr, MarkerHeight));
        add(sign.AddChild("Boot"), FindPicture(sign, "Pictures/hud/kind_gorvald"), MarkerHeight * 0.6f).Order = 1;
    }
    return *_markers[index];
}
