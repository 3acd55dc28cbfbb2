#pragma once
#include "sim/ai/AITask.h"

#include <memory>

// The tasks of a computer opponent. Each stands in a file of its own, named after it.
namespace QvSim
{

std::unique_ptr<AITask> MakeAITaskBuildSpecialSlug(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuildSlugsToAttack(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuildSlugsToDefend(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskAttackRandomTower(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuildTowers(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuildDefenseTower(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskCaptureResourceGeyser(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskCaptureBuildingSlot(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuildExtractors(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskBuyUpgrades(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskUseGorvaldAbility(const AITask::Config& config);
std::unique_ptr<AITask> MakeAITaskMoveGorvald(const AITask::Config& config);

} // namespace QvSim
