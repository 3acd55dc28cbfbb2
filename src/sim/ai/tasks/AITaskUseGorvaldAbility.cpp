#include "sim/ai/tasks/AITasks.h"

namespace QvSim
{

namespace
{
// Casts Gorvald abilities where the fight is hottest.
class AITaskUseGorvaldAbility final : public AITask
{
public:
    explicit AITaskUseGorvaldAbility(const Config& config) : AITask("AITaskUseGorvaldAbility", config) {}

    void OnBecomeActive() override
    {
        const Gorvald* gorvald = Querier.Bases.TryGetGorvald(Player.PlayerNumber);
        if (!gorvald || !gorvald->IsAlive())
            return;
        for (const GorvaldAbility& ability : Player.Abilities.All) {
            const ISimGorvaldAbilityInstanceData& kind = *ability.AbilityData;
            if (!ability.IsCooledDown() || kind.EnergyCost > Player.Energy)
                continue;
            _statusLines.push_back("Available abilities: " + kind.ResourceId);
            const UnitGroup* target =
                IsHarmful(kind) ? Surveyor.MostUrgentEnemyUnitThreatGroup : Surveyor.MostUrgentBuffTarget;
            if (!target)
                return;
            if (kind.ConfinedToAllowedCastZones &&
                !Querier.Bases.IsPositionInAllowedCastZone(target->Position, Player, kind.AttackRange))
                continue;
            if (kind.ResourceId != "cmda_recall" || !kind.ConfinedToAllowedCastZones || HaveTheyGotPastUs())
                Cast(kind, target->Position);
            _clock = 0;
        }
    }
    void PopulateStatusStrings(std::vector<std::string>& lines) const override
    {
        lines.insert(lines.end(), _statusLines.begin(), _statusLines.end());
    }

private:
    static constexpr int CooldownSeconds = 2;

    static bool IsHarmful(const ISimGorvaldAbilityInstanceData& kind)
    {
        return kind.AreaEffectDispenser && kind.AreaEffectDispenser->StatusEffect.Tags == StatusEffectTags::Debuff;
    }
    bool HaveTheyGotPastUs() const // then slugs are called back
    {
        const UnitGroup* ours = Surveyor.MostUrgentBuffTarget;
        const UnitGroup* theirs = Surveyor.MostUrgentEnemyUnitThreatGroup;
        return ours && theirs && Surveyor.DistanceToNexus(ours->Position) > Surveyor.DistanceToNexus(theirs->Position);
    }
    void Cast(const ISimGorvaldAbilityInstanceData& kind, FixedVector2 position)
    {
        _statusLines.push_back("Used ability: " + kind.ResourceId);
        SimCommand_UseGorvaldAbility order;
        order.AbilityRefId = kind.ResourceId;
        order.Pos = RawPositionData::From(position);
        GiveOrder(Player, order);
    }

    Fixed RecalculateUrgency() override
    {
        if (_clock <= CooldownSeconds)
            return 0;
        _statusLines.clear();
        const UnitGroup* threat = Surveyor.MostUrgentEnemyUnitThreatGroup;
        if (!threat)
            return 0;
        return 100 * Strategy.UseGorvaldAbilityPriority * threat->Count() * 5;
    }
    void OnUpdateInactive(Fixed seconds) override { _clock += seconds; }
    void OnUpdateActive(Fixed seconds) override
    {
        _clock += seconds;
        if (_clock > CooldownSeconds)
            _clock = 0;
    }

    Fixed _clock;
    std::vector<std::string> _statusLines; // what it found when it was last active
};
} // namespace

std::unique_ptr<AITask> MakeAITaskUseGorvaldAbility(const AITask::Config& config)
{
    return std::make_unique<AITaskUseGorvaldAbility>(config);
}

} // namespace QvSim
