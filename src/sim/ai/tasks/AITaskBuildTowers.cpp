#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Builds slug towers near home while the income allows for more.
class AITaskBuildTowers final : public AITask
{
public:
    explicit AITaskBuildTowers(const Config& config) : AITask("AITaskBuildTowers", config) {}

private:
    Fixed RecalculateUrgency() override
    {
        if (Surveyor.OurNumEmptyTowerSlots <= 0)
            return 0;
        const bool isDefenseless = Surveyor.OurNumSlugs == 0 && Surveyor.OwnSlugTowers == 0;
        if (isDefenseless && Surveyor.LargestEnemySlugThreatDistToOurNexus.value_or(8) < 8)
            return Surveyor.LargestEnemySlugThreat * 10;
        const int spareIncome = Surveyor.OurIncome - 10 * Surveyor.OwnSlugTowers;
        if (Surveyor.OwnSlugTowers == 0 && Strategy.AttackPriority > Strategy.EconPriority)
            return spareIncome * Strategy.AttackPriority * Fixed::Ratio(3, 2);
        return spareIncome * Strategy.EconPriority;
    }
    void OnUpdateActive(Fixed) override { UnitBuilder.TryBuildTower(_nextSlug); }

    int _nextSlug = 0;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildTowers(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildTowers>(config);
}

} // namespace QvSim
