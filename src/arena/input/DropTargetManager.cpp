#include "arena/input/DropTargetManager.h"

#include "arena/battle/FixUtil.h"
#include "arena/input/GroundMark.h"
#include "arena/teams/ArenaTeamManager.h"
#include "engine/container/Container.h"
#include "sim/players/SimTeam.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

using namespace QvSim;

namespace
{
constexpr float IdleShare = 1.45f; // of the radius in which a target takes the drop
constexpr Color Idle = Color::Hex(0xffe79a, 0.9f);
constexpr Color Hovered = Color::Hex(0xffc21f);
} // namespace

void DropTargetManager::Inject(Container& services)
{
    _world = &services.Get<SimWorld>();
    _teams = &services.Get<ArenaTeamManager>();
}

void DropTargetManager::Start()
{
    _cursor = &GroundMark::AddTo(Object(), _cursorPicture, WorldLayer::Above);
}

std::vector<DropTargetManager::Target> DropTargetManager::FindTargets() const
{
    const ArenaPlayer* local = _teams->LocalPlayer.Value();
    return local ? FindTargets(*local->Player.CurrentTeam) : std::vector<Target>();
}

std::optional<EntityRef> DropTargetManager::TryGetTarget(const Vector3& ground) const
{
    for (const Target& target : FindTargets())
        if (Distance(target.Place, ground) <= _hoverRadius)
            return target.Ref;
    return std::nullopt;
}

void DropTargetManager::UpdateDrag(const Vector3& ground)
{
    const std::vector<Target> targets = FindTargets();
    while (_rings.size() < targets.size())
        _rings.push_back(&GroundMark::AddTo(Object(), "Pictures/marks/drop_here"));
    for (std::size_t i = targets.size(); i < _rings.size(); ++i)
        _rings[i]->Hide();

    const std::optional<EntityRef> hovered = TryGetTarget(ground);
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const bool isHovered = targets[i].Ref == hovered;
        _rings[i]->Show(targets[i].Place, (isHovered ? 2 : IdleShare) * _hoverRadius);
        _rings[i]->Art().Tint = isHovered ? Hovered : Idle;
    }
    if (hovered)
        _cursor->Hide();
    else
        _cursor->Show(ground, _cursorDiameter);
}

std::optional<EntityRef> DropTargetManager::ReleaseDrag(const Vector3& ground)
{
    CancelDrag();
    return TryGetTarget(ground);
}

void DropTargetManager::CancelDrag()
{
    _cursor->Hide();
    for (GroundMark* ring : _rings)
        ring->Hide();
}

std::vector<DropTargetManager::Target> ArenaSlugSpawnTargetManager::FindTargets(const SimTeam& localTeam) const
{
    std::vector<Target> targets;
    for (const TowerSlot& slot : World().Querier->Bases.GetTowerSlots())
        if (slot.CanBeCapturedBy(localTeam))
            targets.push_back({slot.Ref, FixUtil::ToVec3(slot.Position)});
    for (const ResourceGeyser& geyser : World().Querier->Resources.AllResourceGeysers())
        if (geyser.CanBeCapturedBy(localTeam))
            targets.push_back({geyser.Ref, FixUtil::ToVec3(geyser.Position)});
    return targets;
}

std::vector<DropTargetManager::Target> ArenaGorvaldMoveTargetManager::FindTargets(const SimTeam& localTeam) const
{
    const BaseQuerier& bases = World().Querier->Bases;
    std::vector<Target> targets;
    for (const TowerSlot& slot : bases.GetTowerSlots())
        if (slot.CapturingOwner == &localTeam)
            targets.push_back({slot.Ref, FixUtil::ToVec3(slot.Position)});
    for (const Nexus& nexus : bases.GetNexuses(localTeam.TeamNumber))
        targets.push_back({nexus.Ref, FixUtil::ToVec3(nexus.Position)});
    return targets;
}
