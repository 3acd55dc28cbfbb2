#include "sim/ai/AITaskManager.h"

namespace QvSim
{

void AITaskManager::Update(Fixed seconds)
{
    constexpr Fixed Persistence = Fixed::Ratio(13, 10);
    AITask* best = nullptr;
    Fixed bestUrgency;
    for (const auto& task : _tasks) {
        task->Update(seconds);
        if (task->Urgency > bestUrgency) {
            best = task.get();
            bestUrgency = task->Urgency;
        }
    }
    const Fixed currentUrgency = _activeTask ? _activeTask->Urgency * Persistence : Fixed();
    if (bestUrgency <= currentUrgency || best == _activeTask)
        return;
    if (_activeTask) {
        _activeTask->IsActive = false;
        _activeTask->OnBecomeInactive();
    }
    _activeTask = best;
    if (_activeTask) {
        _activeTask->IsActive = true;
        _activeTask->OnBecomeActive();
    }
}

} // namespace QvSim
