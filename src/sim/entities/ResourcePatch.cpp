#include "sim/entities/ResourcePatch.h"

#include "sim/entities/WorkerAgent.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace QvSim
{

namespace
{
constexpr Fixed OwnershipFactorReductionPerUnitPerSecond = Fixed::Ratio(5, 100);

int StartingStock(ResourcePatchAmount amount)
{
    switch (amount) {
    case ResourcePatchAmount::Small:
        return 100;
    case ResourcePatchAmount::Medium:
        return 250;
    case ResourcePatchAmount::Large:
        return 500;
    case ResourcePatchAmount::Infinite:
        return 10000;
    }
    return 0;
}
} // namespace

ResourcePatch::ResourcePatch(SimWorld& world) : _world(world)
{
    _workers.reserve(MaxWorkers);
}

void ResourcePatch::Configure(const Config& config)
{
    _config = config;
    Position = config.Position;
    _ownerTeam = config.InitialOwner;
    IsCaptured = config.InitialOwner && config.InitiallyCaptured;
    OwnershipFactor = 1;
    RemainingAmount = StartingStock(config.Amount);
    _workers.clear();
}

int ResourcePatch::Harvest(int desiredAmount)
{
    if (IsExhausted())
        return 0;
    const int harvested = IsInfinite() ? desiredAmount : std::min(desiredAmount, RemainingAmount);
    if (!IsInfinite())
        RemainingAmount -= harvested;
    Notify(&IResourcePatchListener::Harvested, *this, harvested, RemainingAmount);
    return harvested;
}

bool ResourcePatch::TryAssignWorker(WorkerAgent& worker)
{
    if (NumWorkers() >= MaxWorkers)
        return false;
    worker.AssignedPatch = this;
    _workers.push_back(worker.Ref);
    return true;
}

bool ResourcePatch::CanBeCapturedBy(const SimPlayer& player) const
{
    if (player.CurrentTeam == _ownerTeam)
        return false;
    return !_config.LockedToInitialOwner || !_config.InitialOwner || player.CurrentTeam == _config.InitialOwner;
}

bool ResourcePatch::TryCapture(SimPlayer& player)
{
    if (!CanBeCapturedBy(player))
        return false;
    OwnershipFactor = 1;
    ChangeOwner(player.CurrentTeam);
    return true;
}

void ResourcePatch::ClearOwner()
{
    ChangeOwner(nullptr);
}

void ResourcePatch::ChangeOwner(SimTeam* team)
{
    IsCaptured = team != nullptr;
    _ownerTeam = team;
    for (const EntityRef ref : _workers)
        if (WorkerAgent* worker = _world.Get<WorkerAgent>(ref))
            worker->Orphan();
    _workers.clear();
    Notify(&IResourcePatchListener::Captured, *this, _ownerTeam);
}

void ResourcePatch::Update(Fixed deltaSeconds)
{
    int strength = 0;
    SimPlayer* capturer = nullptr;
    for (const UnitAgent& unit : _world.Querier->Units.GetAllUnitsWithin(Circle(Position, CaptureRadius))) {
        SimPlayer& player = unit.Owner().GetPlayerOwner();
        if (!CanBeCapturedBy(player))
            continue;
        if (IsCaptured) {
            const bool isHostile = _ownerTeam && _world.Querier->Teams.GetIsBelligerent(_ownerTeam->TeamNumber, unit);
            if (!isHostile)
                continue;
        } else if (capturer && capturer != &player) {
            return; // a free patch waits until one player is left
        }
        capturer = &player;
        ++strength;
    }
    if (strength == 0)
        return;
    OwnershipFactor -= OwnershipFactorReductionPerUnitPerSecond * strength * deltaSeconds;
    if (OwnershipFactor > 0)
        return;
    OwnershipFactor = 0;
    TryCapture(*capturer);
}

} // namespace QvSim
