#include "base/Text.h"
#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Researches the slug kind that is furthest behind.
class AITaskBuyUpgrades final : public AITask
{
public:
    explicit AITaskBuyUpgrades(const Config& config) : AITask("AITaskBuyUpgrades", config) {}

    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        lines.push_back(Format("Num upgrades: {0}", Surveyor.OurNumUpgrades));
        lines.push_back(Format("Num towers w avail upgrades: {0}", Surveyor.OwnTowersWithUpgradesAvailable));
    }

private:
    Fixed RecalculateUrgency() override
    {
        const bool shouldBuildFirst = Surveyor.OwnSlugTowers <= 1 && Surveyor.OurNumEmptyTowerSlots != 0;
        if (Surveyor.OwnTowersWithUpgradesAvailable <= 0 || shouldBuildFirst)
            return 0;
        return Player.Energy * Strategy.UpgradePriority;
    }
    void OnUpdateActive(Fixed) override
    {
        const UnitTower* lowest = nullptr;
        for (const UnitTower& tower : Querier.Bases.GetUnitTowers(Player.PlayerNumber))
            if (!lowest || tower.Upgrades.NumLevelsUpgraded < lowest->Upgrades.NumLevelsUpgraded)
                lowest = &tower;
        if (lowest)
            GiveOrder(Player, SimCommand_UpgradeSlug{{}, lowest->Ref.GlobalId});
    }
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuyUpgrades(const AITask::Config& config)
{
    return std::make_unique<AITaskBuyUpgrades>(config);
}

} // namespace QvSim
