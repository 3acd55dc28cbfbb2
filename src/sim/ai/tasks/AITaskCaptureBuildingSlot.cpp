#include "base/Text.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Sends slugs to the nearest tower slot that can be had.
class AITaskCaptureBuildingSlot final : public AITask
{
public:
    explicit AITaskCaptureBuildingSlot(const Config& config) : AITask("AITaskCaptureBuildingSlot", config) {}

    void OnBecomeActive() override
    {
        const TowerSlot* nearest = FindNearest();
        _target = nearest ? nearest->Ref : EntityRef();
    }
    void OnBecomeInactive() override { _target = {}; }
    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        if (const TowerSlot* target = World.Get<TowerSlot>(_target))
            lines.push_back(Format("TargetSlot: {0}, {1}", target->Position.X, target->Position.Y));
    }

private:
    const TowerSlot* FindNearest() const
    {
        return Querier.Bases.GetNearestCapturableTowerSlot(Surveyor.NexusPosition, Team());
    }
    // What it has set out for, until that is ours or a friend's; before that, the nearest.
    const TowerSlot* Candidate() const
    {
        if (!IsActive)
            return FindNearest();
        const TowerSlot* target = World.Get<TowerSlot>(_target);
        return target && !Querier.Teams.GetIsInAllianceWith(Player, *target) ? target : nullptr;
    }

    Fixed RecalculateUrgency() override
    {
        const TowerSlot* slot = Surveyor.OwnSlugTowers == 0 ? nullptr : Candidate();
        if (!slot || Surveyor.IsGroupOnItsWayTo(slot->Position, slot->CaptureRadius))
            return 0;
        if (Surveyor.OurNumEmptyTowerSlots == 0)
            return 1000 * Strategy.EconPriority;
        return 50 / Surveyor.DistanceToNexus(slot->Position) * 3 * Strategy.EconPriority * Strategy.EconPriority;
    }
    void OnUpdateActive(Fixed) override
    {
        if (World.Get<TowerSlot>(_target) && Surveyor.OwnSlugsTrained > 0)
            UnitBuilder.TrySpawnUnits(_target);
    }

    EntityRef _target;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskCaptureBuildingSlot(const AITask::Config& config)
{
    return std::make_unique<AITaskCaptureBuildingSlot>(config);
}

} // namespace QvSim
