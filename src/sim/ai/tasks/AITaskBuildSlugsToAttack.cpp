#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Raises an army and sends it out.
class AITaskBuildSlugsToAttack final : public AITask
{
public:
    explicit AITaskBuildSlugsToAttack(const Config& config) : AITask("AITaskBuildSlugsToAttack", config) {}

    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        Surveyor.PopulateAdvantageStrings(lines);
    }

private:
    static constexpr int CooldownSeconds = 30;
    static constexpr int ArmySize = 6; // entries of the pen
    static constexpr int SafeDistance = 12;

    bool IsArmyReady() const { return Surveyor.OwnSlugsTrained >= ArmySize && Surveyor.EnemySlugAdvantage() <= 0; }
    Fixed RecalculateUrgency() override
    {
        if (Surveyor.OwnSlugTowers == 0 ||
            Surveyor.MostUrgentEnemySlugThreatDistToOurNexus.value_or(SafeDistance) < SafeDistance)
            return 0;
        // Without room for another tower the army may never get ready, and waiting for it would keep all others idle.
        if (!IsArmyReady() && Surveyor.OurNumEmptyTowerSlots == 0)
            return 0;
        return Player.Energy * Surveyor.AdvantageFactor() * Strategy.AttackPriority;
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed seconds) override
    {
        _clock += seconds;
        if (!IsArmyReady()) {
            UnitBuilder.TryBuildTower(_nextSlug);
        } else if (_clock >= CooldownSeconds) {
            UnitBuilder.TrySpawnUnits(Surveyor.RallyPoint());
            _clock = 0;
        }
    }

    Fixed _clock;
    int _nextSlug = 0;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildSlugsToAttack(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildSlugsToAttack>(config);
}

} // namespace QvSim
