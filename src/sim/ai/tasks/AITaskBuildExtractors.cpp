#include "sim/ai/tasks/AITasks.h"
#include "sim/queriers/UnitAgentQuerier.h"

namespace QvSim
{

namespace
{
// Puts extractors on the geysers that we hold.
class AITaskBuildExtractors final : public AITask
{
public:
    explicit AITaskBuildExtractors(const Config& config) : AITask("AITaskBuildExtractors", config) {}

private:
    const ResourceGeyser* FindFreeGeyser() const
    {
        for (const ResourceGeyser& geyser : Querier.Resources.GetCapturedResourceGeysers(Team()))
            if (!geyser.AttachedExtractor)
                return &geyser;
        return nullptr;
    }
    Fixed RecalculateUrgency() override
    {
        constexpr int SafeDistance = 8;
        const ResourceGeyser* geyser = FindFreeGeyser();
        if (!geyser)
            return 0;
        const Circle surroundings(geyser->Position, SafeDistance);
        const int enemies = Querier.Units.GetAllUnitsWithin(surroundings, Surveyor.EnemySide()).Count();
        return enemies > 1 ? Fixed() : Player.Energy * 4 * Strategy.EconPriority;
    }
    void OnUpdateActive(Fixed) override
    {
        if (const ResourceGeyser* geyser = FindFreeGeyser())
            GiveOrder(Player, SimCommand_BuildExtractor{{}, geyser->Ref.GlobalId});
    }
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildExtractors(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildExtractors>(config);
}

} // namespace QvSim
