#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/tasks/AITasks.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/UnitAgentManager.h"

namespace QvSim
{

namespace
{
// Keeps one of the special slugs in the field.
class AITaskBuildSpecialSlug final : public AITask
{
public:
    explicit AITaskBuildSpecialSlug(const Config& config) : AITask("AITaskBuildSpecialSlug", config) {}

private:
    static constexpr int CooldownSeconds = 30;

    Fixed RecalculateUrgency() override
    {
        const auto& slugs = Player.Loadout.SpecialSlugs;
        if (slugs.Count() == 0)
            return 0;
        for (const UnitAgent& slug : World.Managers.Units->ActiveSlugs())
            if (slug.Data->ResourceId == slugs[0].ResourceId && slug.Owner().TryGetTeamOwner() == Player.CurrentTeam)
                _clock = 0;
        return _clock >= CooldownSeconds ? 100 : 0;
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed) override
    {
        UnitBuilder.TrySpawnSpecialUnit(Player.Loadout.SpecialSlugs[0].ResourceId, Surveyor.RallyPoint());
        _clock = 0;
    }

    Fixed _clock;
};
} // namespace

std::unique_ptr<AITask> MakeAITaskBuildSpecialSlug(const AITask::Config& config)
{
    return std::make_unique<AITaskBuildSpecialSlug>(config);
}

} // namespace QvSim
