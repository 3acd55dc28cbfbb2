/*
 * Updates all tasks, the idle ones too, and then switches to the most urgent if it exceeds the
 * active one by the margin; each switch goes through Activate, which stops the old task before it
 * starts the new one.
 */
#include "sim/ai/AITaskManager.h"

namespace QvSim
{

void AITaskManager::Update(Fixed seconds)
{
    AITask* best = nullptr;
    Fixed bestUrgency;
    for (const auto& task : _tasks) {
        task->Update(seconds);
        if (task->Urgency > bestUrgency) {
            best = task.get();
            bestUrgency = task->Urgency;
        }
    }
    if (bestUrgency > CurrentTaskUrgency() && best != _activeTask)
        Activate(best);
}

Fixed AITaskManager::CurrentTaskUrgency() const
{
    // An active task of urgency 10 gives way only above 13.
    constexpr Fixed Persistence = Fixed::Ratio(13, 10);
    return _activeTask ? _activeTask->Urgency * Persistence : Fixed();
}

void AITaskManager::RemoveTask(const AITask& task)
{
    // Must come before the erase, which destroys the task that _activeTask points to.
    if (_activeTask == &task)
        Activate(nullptr);
    std::erase_if(_tasks, [&task](const auto& held) { return held.get() == &task; });
}

void AITaskManager::ClearTasks()
{
    Activate(nullptr);
    _tasks.clear();
}

void AITaskManager::Activate(AITask* task)
{
    if (_activeTask)
        _activeTask->BecomeInactive();
    _activeTask = task;
    if (_activeTask)
        _activeTask->BecomeActive();
}

} // namespace QvSim
