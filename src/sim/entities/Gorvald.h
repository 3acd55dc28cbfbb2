#pragma once
#include "sim/components/Destructible.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"
#include "sim/stats/GorvaldStats.h"
#include "sim/world/Timers.h"

#include <optional>
#include <string>

namespace QvSim
{

class Gorvald;
class GorvaldAreaManager;
struct GorvaldArea;
struct ISimGorvaldInstanceData;

class IGorvaldListener
{
public:
    virtual ~IGorvaldListener() = default;
    virtual void MovedToTowerSlot(Gorvald& gorvald, EntityRef slot, FixedVector2 slotPosition) = 0;
    virtual void MovedToNexus(Gorvald& gorvald, FixedVector2 nexusPosition) = 0;
    virtual void TookDamage(Gorvald& gorvald, const Damage& amount, int remainingHealth) = 0;
    virtual void ReadyToDespawnOnDeath(Gorvald& gorvald) = 0; // again every frame until it is marked
};

enum class GorvaldMovementState { Moving, Stationary };

// A player's hero, who stands on the nexus or beside a tower slot. It doesn't walk: a move puts it there at once, then
// takes its time, and only after a pause should the player move it again. The pause binds nobody but the player's
// hands.
class Gorvald final : public ListenableEntity<IGorvaldListener>, public IDestructibleEntity
{
public:
    static constexpr std::uint16_t TypeId = 60;
    static constexpr int PoolSize = 32;

    struct Config {
        const ISimGorvaldInstanceData* GorvaldData = nullptr;
        SimPlayer* Owner = nullptr;
        FixedVector2 NexusPosition; // where it comes to life

        using State = StateOf<&Config::GorvaldData, &Config::Owner, &Config::NexusPosition>;
    };

    explicit Gorvald(GorvaldAreaManager& areas);
    void Configure(const Config& config);
    void Update(Fixed deltaSeconds);

    void Movement_MoveToSlot(FixedVector2 slotPosition, EntityRef slot);
    void Movement_MoveToNexus(FixedVector2 nexusPosition);
    void TakeDamage(const Damage& damage) { Body.ReceiveDamage(damage); }
    bool IsAlive() const { return Body.IsAlive(); }

    const Config& Configuration() const { return _config; }
    const ISimGorvaldInstanceData& Data() const { return *_config.GorvaldData; }
    const std::string& ResId() const;
    FixedVector2 HomeNexusPosition() const { return _config.NexusPosition; }
    bool IsOnNexus() const { return Position == _config.NexusPosition; }
    GorvaldMovementState MovementState() const // one that has never moved counts as moving
    {
        return MoveGorvaldOperation.IsComplete ? GorvaldMovementState::Stationary : GorvaldMovementState::Moving;
    }

    GorvaldStats Stats;
    bool FinishedMoveCooldown = false;
    TimedOperation MoveGorvaldOperation;
    TimedOperation MoveGorvaldCooldownOperation;

    GorvaldArea* CurrentGorvaldArea = nullptr;
    FixedVector2 CurrentGorvaldAreaPosition; // where it is seen: in its area, or where it is when none is free

    OwnerInfo Owner() const override { return OwnerInfo(_config.Owner); }
    IDestructibleEntity* AsDestructible() override { return this; }
    void OnDestroy() override { LeaveArea(); } // a dead one holds its area until then

private:
    void StartMove(FixedVector2 destination);
    void FinishMove();
    void TakeClosestArea();
    void LeaveArea();

    GorvaldAreaManager& _areas;
    Config _config;
    std::optional<EntityRef> _destinationSlot; // none: the nexus
    SingleTimer _dying;

public:
    using State =
        StateAfter<IDestructibleEntity, &Gorvald::Stats, &Gorvald::FinishedMoveCooldown, &Gorvald::MoveGorvaldOperation,
                   &Gorvald::MoveGorvaldCooldownOperation, &Gorvald::CurrentGorvaldAreaPosition, &Gorvald::_config,
                   &Gorvald::_destinationSlot, &Gorvald::_dying>;
};

} // namespace QvSim
