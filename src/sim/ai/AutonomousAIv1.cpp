#include "sim/ai/AutonomousAIv1.h"

#include "base/Log.h"
#include "base/Text.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

AutonomousAIv1::AutonomousAIv1(const EncounterSetup::AISetup& setup)
    : _strategy(setup.Strategies), _script(_strategy, setup.ScriptableTasks)
{
}

void AutonomousAIv1::Initialize(SimWorld& world, SimPlayer& player)
{
    _surveyor.emplace(player, world);
    _unitBuilder.emplace(player, world, *_surveyor);
    _script.Initialize(player, world);
    const AITask::Config config{player, world, *_surveyor, _strategy, *_unitBuilder};
    for (const auto make : {MakeAITaskBuildSpecialSlug, MakeAITaskBuildSlugsToAttack, MakeAITaskBuildSlugsToDefend,
                            MakeAITaskAttackRandomTower, MakeAITaskBuildTowers, MakeAITaskBuildDefenseTower,
                            MakeAITaskCaptureResourceGeyser, MakeAITaskCaptureBuildingSlot, MakeAITaskBuildExtractors,
                            MakeAITaskBuyUpgrades, MakeAITaskUseGorvaldAbility, MakeAITaskMoveGorvald})
        _tasks.AddTask(make(config));
}

void AutonomousAIv1::Update(Fixed deltaSeconds)
{
    const bool isTimeToThink = _tick.Tick(deltaSeconds);
    if (isTimeToThink)
        _surveyor->Update();
    _strategy.Update(deltaSeconds);
    _script.Update(deltaSeconds);
    if (isTimeToThink)
        _tasks.Update(_tick.FrequencySeconds);
}

void AutonomousAIv1::Dispose()
{
    Log::Detail("Disposing: AutonomousAIv1");
    _tasks.ClearTasks();
}

void AutonomousAIv1::PopulateStatusStrings(std::vector<std::string>& lines) const
{
    _strategy.PopulateStatusStrings(lines);
    _script.PopulateStatusStrings(lines);
    lines.push_back(Format("Training: {0} - Trained: {1}", _surveyor->OwnSlugsTraining, _surveyor->OwnSlugsTrained));
}

} // namespace QvSim
