/*
 * Writes an event of the simulation as one line of text: the name of its kind, then its values,
 * each after a blank. VisitEvent picks the handler for the type of the event, the handler lists
 * the values in their order, and the ValueText overloads turn each into text by its type. The
 * handlers share one string, which tell fills and EventText returns. What a handler lists, and in
 * which order, is the format of the line: a change there makes new lines differ from recorded
 * ones.
 */
#include "sim/battles/EventText.h"

#include "base/Fields.h"
#include "base/Text.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/EffectDispenser.h"
#include "sim/entities/Nexus.h"
#include "sim/entities/ResourceExtractor.h"
#include "sim/entities/ResourceGeyser.h"
#include "sim/entities/ResourcePatch.h"
#include "sim/entities/SimpleProjectile.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitAgent.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/entities/WorkerAgent.h"
#include "sim/events/VisitEvent.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"

namespace QvSim
{

namespace
{
// Takes pointers to all kinds of entities, as they convert to their base; for that the compiler
// has to know the whole class, hence the entity headers above. The entity is read without a check,
// so it has to exist when the text is made. The events for slugs and Gorvalds that despawn hand
// over an id instead.
std::string ValueText(const BaseEntity* entity)
{
    return ToText(entity->Ref.GlobalId);
}
// No team is written as 0, so that the line keeps its number of values.
std::string ValueText(const SimTeam* team)
{
    return ToText(team ? team->TeamNumber.Value : 0);
}
// Goes in as it is, without quotes, and must not be null. Blanks in it look like those between
// values, which does no harm in a dialogue line, where the text comes last.
std::string ValueText(const char* text)
{
    return text;
}
std::string ValueText(Fixed amount)
{
    return ToText(amount);
}
// The id of the effect's record, which stays the same from one run to the next, as an address
// would not.
std::string ValueText(const StatusEffectDI* effect)
{
    return effect->ResId;
}
// Raw numbers rather than the text of a Fixed, so nothing is lost to rounding. There is no blank
// after the comma: a position stays one word of the line.
std::string ValueText(FixedVector2 position)
{
    return Format("({0},{1})", position.X.Raw(), position.Y.Raw());
}
// All six parts are written even when they are zero, so each has a fixed place: healing is the
// sixth.
std::string ValueText(const Damage& damage)
{
    return Format("({0},{1},{2},{3},{4},{5})", damage.Physical, damage.Fire, damage.Cold, damage.Electric,
                  damage.Psychic, damage.Healing);
}
// Only the style gets into the line: two configs that differ in something else give the same text.
std::string ValueText(GorvaldDespawnConfig config)
{
    return ToText(static_cast<int>(config.DisappearStyle));
}
// The condition keeps pointers out. Without it a pointer to a Nexus would choose this template as
// the exact match, ahead of the conversion to BaseEntity, and the cast below would not compile.
template <class Number>
    requires std::is_arithmetic_v<Number> || std::is_enum_v<Number>
std::string ValueText(Number value)
{
    // Enums appear as their number, so giving their values another order changes the lines. A bool
    // becomes 0 or 1, and a floating-point number loses its fraction: 2.75 gives 2.
    return ToText(static_cast<std::int64_t>(value));
}

} // namespace

// Each kind of event by its name, then what there is to tell of it. Recorded battles hold these lines.
std::string EventText(const SimEvent& happened)
{
    std::string text;
    // The event is passed for its type alone, from which the name of the kind is taken; its values
    // have to be listed one by one after it.
    const auto tell = [&text]<class Event>(const Event&, const auto&... values) {
        // The name replaces what the string held, then the values are added from left to right, an
        // order that a fold over the comma guarantees. A tower with the id 42 that has trained
        // three slugs gives the name followed by " 42 3".
        text = MemberName<Event::Kind>();
        ((text += ' ', text += ValueText(values)), ...);
    };
    // There is no handler for all the rest: a new kind of event needs its own here, with its
    // values in the order that the line is to keep.
    VisitEvent(
        happened,
        [&](const EnergyReceivedEvent& event) {
            // The new total goes in as its raw number, unlike an amount that is handed over as a
            // Fixed and written by ToText.
            tell(event, event.PlayerNumber, event.AmountReceived, event.NewTotal.Raw());
        },
        [&](const EnergySpentEvent& event) {
            tell(event, event.PlayerNumber, event.AmountSpent, event.NewTotal.Raw());
        },

        [&](const SlugSpawnedEvent& event) { tell(event, event.Unit, event.Reason); },
        [&](const SlugDespawnedEvent& event) { tell(event, event.SlugGlobalId, event.AtPosition, event.Reason); },
        [&](const SlugDestroyedEvent& event) { tell(event, event.Unit); },
        [&](const SlugUsedAbilityEvent& event) { tell(event, event.Unit, event.TargetPosition); },
        [&](const SlugHealthChangedEvent& event) { tell(event, event.Unit, event.Damage, event.NewHealth); },
        [&](const SlugStatusAddedEvent& event) { tell(event, event.Unit, event.StatusEffect); },
        [&](const SlugStatusRemovedEvent& event) { tell(event, event.Unit, event.StatusEffect); },
        [&](const GroupSpawnedEvent& event) { tell(event, event.Group); },

        [&](const ProjectileFiredEvent& event) { tell(event, event.Projectile, event.StartPosition); },
        [&](const ProjectileCollidedEvent& event) { tell(event, event.Projectile, event.TargetPosition); },
        [&](const EffectDispenserSpawnedEvent& event) { tell(event, event.Dispenser); },
        [&](const EffectDispenserExpiredEvent& event) { tell(event, event.Dispenser); },

        [&](const SlugTowerSpawnedEvent& event) { tell(event, event.Tower); },
        [&](const SlugTowerFinishedConstructionEvent& event) { tell(event, event.Tower); },
        [&](const SlugTowerDestroyedEvent& event) { tell(event, event.Tower); },
        [&](const SlugTowerHealthChangedEvent& event) { tell(event, event.Tower, event.Damage, event.NewHealth); },
        [&](const TowerUpgradeResearchedEvent& event) { tell(event, event.Tower, event.NewRank); },
        [&](const SlugTowerSlugsTrainedEvent& event) { tell(event, event.Tower, event.NumTrained); },
        [&](const SlugTowerSlugsQueuedEvent& event) { tell(event, event.Tower, event.NumQueued); },
        [&](const SlugTowerSlugsStartedTrainingEvent& event) {
            // Two counts side by side: those in training come first, those still waiting second.
            tell(event, event.Tower, event.NumTraining, event.NumQueued);
        },

        [&](const DefenseTowerSpawnedEvent& event) { tell(event, event.Tower); },
        [&](const DefenseTowerFinishedConstructionEvent& event) { tell(event, event.Tower); },
        [&](const DefenseTowerDestroyedEvent& event) { tell(event, event.Tower); },
        [&](const DefenseTowerUpgradeResearchedEvent& event) { tell(event, event.Tower, event.NewRank); },
        [&](const DefenseTowerHealthChangedEvent& event) {
            // The change comes before what is left after it, as in the other events about health.
            tell(event, event.Tower, event.Amount, event.RemainingHealth);
        },
        [&](const DefenseTowerMaxHealthChangedEvent& event) { tell(event, event.Tower, event.NewMaxHealth); },
        [&](const DefenseTowerUsedAbilityEvent& event) { tell(event, event.Tower, event.TargetPosition); },

        [&](const NexusSpawnedEvent& event) { tell(event, event.Nexus); },
        [&](const NexusDestroyedEvent& event) { tell(event, event.Nexus); },
        [&](const NexusTookDamageEvent& event) { tell(event, event.Nexus, event.Amount, event.NewTotal); },
        [&](const NexusUpgradeResourceResearchedEvent& event) { tell(event, event.Nexus, event.Rank); },

        [&](const ResourceExtractorSpawnedEvent& event) { tell(event, event.Extractor); },
        [&](const ResourceExtractorFinishedConstructionEvent& event) { tell(event, event.Extractor); },
        [&](const ResourceExtractorDestroyedEvent& event) { tell(event, event.Extractor); },
        [&](const ResourceExtractorHealthChangedEvent& event) {
            tell(event, event.Extractor, event.Amount, event.NewTotal);
        },
        [&](const ResourceExtractorGeneratedResourcesEvent& event) { tell(event, event.Extractor, event.Amount); },
        [&](const ResourceGeyserSpawnedEvent& event) { tell(event, event.Geyser); },
        [&](const ResourceGeyserReleasedEvent& event) { tell(event, event.Geyser); },
        [&](const ResourceGeyserCapturedEvent& event) { tell(event, event.Geyser, event.NewOwner); },
        [&](const BuildSlotCapturedEvent& event) { tell(event, event.Slot, event.NewOwner); },
        [&](const BuildSlotReleasedEvent& event) { tell(event, event.Slot); },
        [&](const ResourcePatchSpawnedEvent& event) { tell(event, event.Patch); },
        [&](const ResourcePatchExhaustedEvent& event) { tell(event, event.Patch); },
        [&](const ResourcePatchCapturedEvent& event) { tell(event, event.Patch, event.CapturingTeam); },

        [&](const WorkerSpawnedEvent& event) { tell(event, event.Worker); },
        [&](const WorkerDestroyedEvent& event) { tell(event, event.Worker); },
        [&](const WorkerHealthChangedEvent& event) { tell(event, event.Worker, event.Damage, event.NewTotal); },
        [&](const WorkerHarvestedResourcesEvent& event) { tell(event, event.Worker, event.Amount); },
        [&](const WorkerDepositedResourcesEvent& event) { tell(event, event.Worker, event.Amount); },

        [&](const GorvaldSpawnedEvent& event) { tell(event, event.Gorvald); },
        [&](const GorvaldRespawnedEvent& event) { tell(event, event.Gorvald); },
        [&](const GorvaldAbilityUsedEvent& event) { tell(event, event.Gorvald); },
        [&](const GorvaldDespawnedEvent& event) { tell(event, event.GorvaldRefId, event.DespawnConfig); },
        [&](const GorvaldMovedEvent& event) { tell(event, event.Gorvald, event.TowerSlotPosition); },
        [&](const GorvaldMovedToNexusEvent& event) { tell(event, event.Gorvald, event.NexusPosition); },
        [&](const GorvaldHealthChangedEvent& event) {
            tell(event, event.Gorvald, event.Amount, event.RemainingHealth);
        },

        [&](const DialogueEvent& event) { tell(event, event.Text); },
        [&](const NetworkPlayerSpawnedEvent& event) { tell(event, event.PlayerNumber, event.NetworkPlayerNumber); });
    // The handler has run by now and filled the string through the reference that tell holds. No
    // line break is added.
    return text;
}

} // namespace QvSim
