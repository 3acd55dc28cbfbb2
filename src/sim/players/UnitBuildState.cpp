#include "sim/players/UnitBuildState.h"

#include "sim/kinds/ISimSlugInstanceData.h"

namespace QvSim
{

UnitBuildState::UnitBuildState(const ISimSlugInstanceData& kind) : _timer(kind.BuildTime)
{
    _timer.SecondsRemaining = 0;
}

void UnitBuildState::SetTowerNum(int towers)
{
    _towers = towers;
    MaxTrainSize = towers == 0 ? 0 : towers == 1 ? 3 : towers + 3;
}

bool UnitBuildState::Tick(Fixed deltaSeconds)
{
    if (!IsTraining)
        return false;
    const Fixed rate = _towers == 0 ? Fixed() : Fixed::Ratio(_towers + 1, 2);
    IsTraining = !_timer.Tick(deltaSeconds * rate);
    return !IsTraining;
}

void UnitBuildState::TryStart()
{
    if (IsTraining)
        return;
    IsTraining = true;
    _timer.Reset();
}

} // namespace QvSim
