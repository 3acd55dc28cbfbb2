#include "sim/entities/Gorvald.h"

#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/managers/GorvaldAreaManager.h"

namespace QvSim
{

namespace
{
constexpr int DyingSeconds = 2;
}

Gorvald::Gorvald(GorvaldAreaManager& areas) : _areas(areas)
{
    Body.OnHealthChanged = [this](const Damage& received, int newHealth) {
        Notify(&IGorvaldListener::TookDamage, *this, received, newHealth);
    };
}

void Gorvald::Configure(const Config& config)
{
    _config = config;
    Stats.ResetToDistilled(Data().SelfStats);
    CollisionRadius = Data().CollisionRadius;
    Body.Configure(Stats.MaxHealth.CombinedValue());
    Position = config.NexusPosition;
    FinishedMoveCooldown = true;
    MoveGorvaldOperation = {};
    MoveGorvaldCooldownOperation = {};
    _destinationSlot.reset();
    _dying = SingleTimer(DyingSeconds);
    TakeClosestArea();
}

void Gorvald::Update(Fixed deltaSeconds)
{
    if (!IsAlive()) {
        if (_dying.Tick(deltaSeconds))
            Notify(&IGorvaldListener::ReadyToDespawnOnDeath, *this);
    } else if (!MoveGorvaldOperation.IsComplete) {
        MoveGorvaldOperation.Update(deltaSeconds);
    } else if (!FinishedMoveCooldown) {
        MoveGorvaldCooldownOperation.Update(deltaSeconds);
    }
}

void Gorvald::Movement_MoveToSlot(FixedVector2 slotPosition, EntityRef slot)
{
    _destinationSlot = slot;
    StartMove(slotPosition);
}

void Gorvald::Movement_MoveToNexus(FixedVector2 nexusPosition)
{
    _destinationSlot.reset();
    StartMove(nexusPosition);
}

void Gorvald::StartMove(FixedVector2 destination)
{
    Position = destination;
    FinishedMoveCooldown = false;
    TakeClosestArea();
    MoveGorvaldOperation.Start(Data().SelfStats.MoveDurationSeconds.CombinedValue(), [this] { FinishMove(); });
}

void Gorvald::FinishMove()
{
    if (_destinationSlot)
        Notify(&IGorvaldListener::MovedToTowerSlot, *this, *_destinationSlot, Position);
    else
        Notify(&IGorvaldListener::MovedToNexus, *this, Position);
    MoveGorvaldCooldownOperation.Start(Data().SelfStats.MoveCooldownSeconds.CombinedValue(),
                                       [this] { FinishedMoveCooldown = true; });
}

// When every area is taken it keeps the one it had, though it is seen elsewhere.
void Gorvald::TakeClosestArea()
{
    GorvaldArea* area = _areas.FindClosestGorvaldArea(*this, Position);
    CurrentGorvaldAreaPosition = area ? area->Position : Position;
    if (!area)
        return;
    LeaveArea();
    CurrentGorvaldArea = area;
    area->OccupyGorvaldArea(*this);
}

void Gorvald::LeaveArea()
{
    if (CurrentGorvaldArea)
        std::exchange(CurrentGorvaldArea, nullptr)->LeaveGorvaldArea();
}

const std::string& Gorvald::ResId() const
{
    return Data().ResourceId;
}

} // namespace QvSim
