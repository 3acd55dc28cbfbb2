#include "sim/ai/tasks/AITasks.h"
#include "sim/kinds/ISimBuildingInstanceData.h"

namespace QvSim
{

namespace
{
// While the enemy has the larger army: defense towers, well in front of home.
class AITaskBuildDefenseTower final : public AITask
{
public:
    explicit AITaskBuildDefenseTower(const Config& config) : AITask("AITaskBuildDefenseTower", config) {}

    void OnBecomeActive() override { _clock = 0; }

private:
    static constexpr int CooldownSeconds = 10;
    static constexpr int MaxDistanceFromHome = 20;

    Fixed RecalculateUrgency() override
    {
        const int outnumbered = Surveyor.EnemyNumSlugs - Surveyor.OurNumSlugs;
        if (Surveyor.OurNumEmptyTowerSlots == 0 || Player.Loadout.Buildings.Count() == 0 || outnumbered <= 2)
            return 0;
        const int wanted = Surveyor.OurNumSlugs == 0 ? 1 : std::min(outnumbered / 3, 2);
        const int missing = wanted - Surveyor.OurNumDefenseTowers;
        return missing > 0 ? missing * Player.Energy * outnumbered : Fixed();
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed seconds) override
    {
        _clock += seconds;
        if (_clock < CooldownSeconds)
            return;
        _clock = 0;
        const TowerSlot* slot =
            Querier.Bases.GetFarthestTowerSlot(Surveyor.NexusPosition, Team(), MaxDistanceFromHome, false);
        if (!slot)
            return;
        SimCommand_BuildDefenseTower order;
        order.SlotId = slot->Ref.GlobalId;
        order.TowerRefId = Player.Loadout.Buildings[0].ResourceId;
        GiveOrder(Player, order);
    }

    Fixed _clock;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildDefenseTower(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildDefenseTower>(config);
}

} // namespace QvSim
