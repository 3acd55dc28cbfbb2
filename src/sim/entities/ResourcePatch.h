#pragma once
#include "data/maps/MapObjectData.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

#include <vector>

namespace QvSim
{

class ResourcePatch;
class SimPlayer;
class SimTeam;
class SimWorld;
class WorkerAgent;

class IResourcePatchListener
{
public:
    virtual ~IResourcePatchListener() = default;
    virtual void Captured(ResourcePatch& patch, SimTeam* newOwner) = 0; // none: it is free again
    virtual void Harvested(ResourcePatch& patch, int amountHarvested, int amountRemaining) = 0;
    virtual void Exhausted(ResourcePatch& patch) = 0; // no patch tells it yet
};

// A stock that workers carry to their nexus, load by load. Capturing it kills the workers of the former owner.
// No map of the standard battle has one.
class ResourcePatch final : public ListenableEntity<IResourcePatchListener>
{
public:
    static constexpr std::uint16_t TypeId = 3;
    static constexpr int PoolSize = 32;
    static constexpr int MaxWorkers = 10;

    struct Config {
        FixedVector2 Position;
        ResourcePatchAmount Amount = ResourcePatchAmount::Small;
        SimTeam* InitialOwner = nullptr;
        bool LockedToInitialOwner = false;
        bool InitiallyCaptured = false;
    };

    explicit ResourcePatch(SimWorld& world);
    void Configure(const Config& config);
    void Update(Fixed deltaSeconds); // capture by the units that stand near

    int RemainingAmount = 0;
    bool IsInfinite() const { return _config.Amount == ResourcePatchAmount::Infinite; }
    bool IsExhausted() const { return RemainingAmount <= 0 && !IsInfinite(); }
    int Harvest(int desiredAmount); // what is there, up to the wish

    int NumWorkers() const { return static_cast<int>(_workers.size()); }
    bool TryAssignWorker(WorkerAgent& worker);

    bool IsCaptured = false;
    Fixed OwnershipFactor = 1;
    static constexpr Fixed CaptureRadius = Fixed::Ratio(15, 10);
    bool CanBeCapturedBy(const SimPlayer& player) const;
    bool TryCapture(SimPlayer& player);
    void ClearOwner();

    OwnerInfo Owner() const override { return OwnerInfo(_ownerTeam); }

private:
    void ChangeOwner(SimTeam* team);

    SimWorld& _world;
    Config _config;
    SimTeam* _ownerTeam = nullptr;
    std::vector<EntityRef> _workers;

public:
    using State = StateOf<&ResourcePatch::RemainingAmount, &ResourcePatch::IsCaptured, &ResourcePatch::OwnershipFactor,
                          &ResourcePatch::_ownerTeam, &ResourcePatch::_workers>;
};

} // namespace QvSim
