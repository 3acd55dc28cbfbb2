#include "base/Text.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Sends slugs to the nearest geyser that can be had.
class AITaskCaptureResourceGeyser final : public AITask
{
public:
    explicit AITaskCaptureResourceGeyser(const Config& config) : AITask("AITaskCaptureResourceGeyser", config) {}

    void OnBecomeActive() override
    {
        const ResourceGeyser* nearest = FindNearest();
        _target = nearest ? nearest->Ref : EntityRef();
    }
    void OnBecomeInactive() override { _target = {}; }
    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        if (const ResourceGeyser* target = World.Get<ResourceGeyser>(_target))
            lines.push_back(Format("TargetPatch: {0}, {1}", target->Position.X, target->Position.Y));
    }

private:
    const ResourceGeyser* FindNearest() const
    {
        return Querier.Resources.TryGetNearestCapturableResourceGeyser(Surveyor.NexusPosition, Player);
    }
    // What it has set out for, until that is ours or a friend's; before that, the nearest.
    const ResourceGeyser* Candidate() const
    {
        if (!IsActive)
            return FindNearest();
        const ResourceGeyser* target = World.Get<ResourceGeyser>(_target);
        return target && !Querier.Teams.GetIsInAllianceWith(Player, *target) ? target : nullptr;
    }

    Fixed RecalculateUrgency() override
    {
        constexpr int BearableThreat = 20;
        if (Surveyor.OwnSlugTowers == 0 || Surveyor.TotalEnemySlugThreat - Surveyor.OurTotalSlugThreat > BearableThreat)
            return 0;
        const ResourceGeyser* geyser = Candidate();
        if (!geyser || Surveyor.IsGroupOnItsWayTo(geyser->Position, geyser->CaptureRadius))
            return 0;
        return 50 / Surveyor.DistanceToNexus(geyser->Position) * 3 * Strategy.EconPriority * Strategy.EconPriority;
    }
    void OnUpdateActive(Fixed) override
    {
        if (!World.Get<ResourceGeyser>(_target))
            return;
        if (Surveyor.OwnSlugsTrained > 0)
            UnitBuilder.TrySpawnUnits(_target);
        else if (Surveyor.OwnSlugsTraining == 0)
            UnitBuilder.TryTrainSlug();
    }

    EntityRef _target;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskCaptureResourceGeyser(const AITask::Config& config)
{
    return std::make_unique<AITaskCaptureResourceGeyser>(config);
}

} // namespace QvSim
