#include "arena/commands/ArenaOfflineSimClient.h"

#include <algorithm>

bool ArenaOfflineSimClient::UpdateSim(float realSeconds)
{
    const float step = FrameStepSeconds().ToFloat();
    _elapsedTime += std::min(realSeconds, step);
    if (_elapsedTime < step)
        return false;
    _elapsedTime -= step;
    _currentSimFrame.Set(_currentSimFrame.Value() + 1);
    return true;
}
