#pragma once
#include "sim/ai/AITask.h"

#include <memory>

namespace QvSim
{

// Lets the most urgent task act. The one that acts already stays until another is 30 % more urgent.
class AITaskManager
{
public:
    void AddTask(std::unique_ptr<AITask> task) { _tasks.push_back(std::move(task)); } // of equals, the first wins
    void RemoveTask(const AITask& task);
    void ClearTasks();
    void Update(Fixed seconds);

    const std::vector<std::unique_ptr<AITask>>& AllTasks() const { return _tasks; }
    Fixed CurrentTaskUrgency() const; // what another has to exceed

private:
    void Activate(AITask* task);

    std::vector<std::unique_ptr<AITask>> _tasks;
    AITask* _activeTask = nullptr;
};

} // namespace QvSim
