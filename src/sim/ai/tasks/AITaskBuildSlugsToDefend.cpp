#include "base/Text.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Meets the enemy group that threatens us most.
class AITaskBuildSlugsToDefend final : public AITask
{
public:
    explicit AITaskBuildSlugsToDefend(const Config& config) : AITask("AITaskBuildSlugsToDefend", config) {}

    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        lines.push_back(Format("TotalEnemySlugThreat: {0}", Surveyor.TotalEnemySlugThreat));
        lines.push_back(Format("OurTotalSlugThreat: {0}", Surveyor.OurTotalSlugThreat));
        lines.push_back(Format("MostUrgentEnemySlugThreatUrgency: {0}", Surveyor.MostUrgentEnemySlugThreatUrgency));
        lines.push_back(Format("OverallEnemySlugAdvantage: {0}", Surveyor.EnemySlugAdvantage()));
    }

private:
    static constexpr int CooldownSeconds = 20;
    static constexpr int NearHome = 10;

    Fixed RecalculateUrgency() override
    {
        constexpr int MaxUrgency = 200;
        if (Surveyor.OwnSlugTowers <= 0)
            return 0;
        const auto threatDistance = Surveyor.MostUrgentEnemySlugThreatDistToOurNexus;
        if (!threatDistance || !Surveyor.ClosestEnemyNexusPosition)
            return Surveyor.EnemySlugAdvantage() * 10;
        const Fixed enemyDistance = Surveyor.DistanceToNexus(*Surveyor.ClosestEnemyNexusPosition);
        const Fixed advance = (enemyDistance - *threatDistance) * Fixed::Ratio(1, 2);
        return Min(advance * advance * Surveyor.MostUrgentEnemyUnitThreatGroup->Count(), MaxUrgency);
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed seconds) override
    {
        _clock += seconds;
        const UnitGroup* threat = Surveyor.MostUrgentEnemyUnitThreatGroup;
        if (!threat)
            return;
        const bool hasSlugs = Surveyor.OwnSlugsTrained > 0;
        if (*Surveyor.MostUrgentEnemySlugThreatDistToOurNexus < NearHome) {
            if (hasSlugs)
                Send(threat->Position);
            else
                UnitBuilder.TryBuildTower(_nextSlug);
        } else if (Surveyor.EnemyNumSlugs - Surveyor.OurNumSlugs > 1) {
            if (Surveyor.NumEnemySlugsTrained >= Surveyor.OwnSlugsTrained)
                UnitBuilder.TryBuildTower(_nextSlug);
            else if (_clock >= CooldownSeconds)
                Send(CalcInterceptPosition(*threat));
        } else if (!hasSlugs) {
            UnitBuilder.TryBuildTower(_nextSlug);
        } else if (_clock >= CooldownSeconds) {
            Send({});
        }
    }
    void Send(std::optional<FixedVector2> waypoint)
    {
        UnitBuilder.TrySpawnUnits(waypoint);
        _clock = 0;
    }
    // The last place on the group's way that is not yet at our door.
    FixedVector2 CalcInterceptPosition(const UnitGroup& group) const
    {
        return group.FindLastNavPosition(Surveyor.NexusPosition, NearHome).value_or(group.Position);
    }

    Fixed _clock;
    int _nextSlug = 0;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildSlugsToDefend(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildSlugsToDefend>(config);
}

} // namespace QvSim
