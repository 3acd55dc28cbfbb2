#pragma once
#include "sim/state/State.h"
#include "sim/world/Timers.h"

namespace QvSim
{

struct ISimSlugInstanceData;

// A player's steady training of one slug kind: one slug at a time, faster with more towers of the kind.
class UnitBuildState
{
public:
    explicit UnitBuildState(const ISimSlugInstanceData& kind);

    void SetTowerNum(int towers);  // sets how many slugs may wait in the pen: 0, 3, 5, 6, 7 …
    bool Tick(Fixed deltaSeconds); // true when a slug has just been trained; a new one has to be started
    void TryStart();

    int MaxTrainSize = 0;
    bool IsTraining = false;
    Fixed SecondsRemaining() const { return _timer.SecondsRemaining; }
    Fixed TotalSeconds() const { return _timer.TotalSeconds; }

private:
    int _towers = 0;
    SingleTimer _timer;

public:
    using State = StateOf<&UnitBuildState::MaxTrainSize, &UnitBuildState::IsTraining, &UnitBuildState::_towers,
                          &UnitBuildState::_timer>;
};

} // namespace QvSim
