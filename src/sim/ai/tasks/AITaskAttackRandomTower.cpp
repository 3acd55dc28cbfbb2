#include "base/Text.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Sends slugs against one of the enemy's towers.
class AITaskAttackRandomTower final : public AITask
{
public:
    explicit AITaskAttackRandomTower(const Config& config) : AITask("AITaskAttackRandomTower", config) {}

    void OnBecomeActive() override
    {
        _target = {};
        int count = Querier.Bases.GetNumTowerSlots(Surveyor.EnemySide(), true);
        int index = count == 0 ? 0 : Surveyor.SpreadIndex(count);
        for (const TowerSlot& slot : Querier.Bases.GetTowerSlots(Surveyor.EnemySide(), true))
            if (index-- == 0)
                _target = slot.Ref;
    }
    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        if (const TowerSlot* target = World.Get<TowerSlot>(_target))
            lines.push_back(Format("TargetSlot: {0}, {1}", target->Position.X, target->Position.Y));
        lines.push_back(Format("cooldown: {0}/{1}", _clock, CooldownSeconds));
    }

private:
    static constexpr int CooldownSeconds = 20;

    Fixed RecalculateUrgency() override
    {
        const bool isTime =
            Surveyor.EnemyNumSlugTowers != 0 && Surveyor.OwnSlugsTrained != 0 && _clock > CooldownSeconds;
        return isTime ? 100 * Strategy.AttackTowerPriority : Fixed();
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed seconds) override
    {
        _clock += seconds;
        if (World.Get<TowerSlot>(_target)) {
            if (Surveyor.OwnSlugsTrained <= 0)
                return;
            UnitBuilder.TrySpawnUnits(_target);
        }
        _clock = 0;
    }

    EntityRef _target;
    Fixed _clock;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskAttackRandomTower(const AITask::Config& config)
{
    return std::make_unique<AITaskAttackRandomTower>(config);
}

} // namespace QvSim
