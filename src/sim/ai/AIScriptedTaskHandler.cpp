/*
 * Plays a level's script for a computer opponent. The constructor puts the tasks on a pending
 * list, and Initialize has to come before the first Update, which reads the world and the player
 * through the pointers set there. Update advances the clock, turns the world's events into queued
 * triggers, takes one of them and holds it against the pending tasks. A task that is due runs,
 * adds its change to the shared strategy, and is then either put on a cooldown or dropped. A task
 * that fails stays on the list, and the errors gather as texts for the status display.
 */
#include "sim/ai/AIScriptedTaskHandler.h"

#include "base/LetterCase.h"
#include "base/Text.h"
#include "schema/design_generated.h"
#include "sim/ai/AIStrategy.h"
#include "sim/ai/GiveOrder.h"
#include "sim/entities/DefenseTower.h"
#include "sim/entities/TowerSlot.h"
#include "sim/entities/UnitGroup.h"
#include "sim/entities/UnitTower.h"
#include "sim/events/BuildSlotEvents.h"
#include "sim/events/DefenseTowerEvents.h"
#include "sim/events/DialogueEvents.h"
#include "sim/events/SlugTowerEvents.h"
#include "sim/managers/WaypointManager.h"
#include "sim/players/SimTeam.h"
#include "sim/world/SimWorld.h"

#include <algorithm>

namespace QvSim
{

namespace
{
using Data::AITaskCondition;

// Falls back to the number for a value without a name, so that the error text still tells which
// task was meant.
std::string NameOf(Data::AITask task)
{
    const std::string name = Data::EnumNameAITask(task);
    return name.empty() ? ToText(static_cast<int>(task)) : name;
}
} // namespace

AIScriptedTaskHandler::AIScriptedTaskHandler(AIStrategy& strategy,
                                             const std::vector<Data::Record<Data::AIScriptableTask>>& tasks)
    : _strategy(strategy)
{
    // A zero cooldown leaves the start minute, and the trigger where a place is named, to hold
    // back the first run.
    for (const auto& task : tasks)
        _pending.push_back({task, 0, 0});
}

void AIScriptedTaskHandler::Initialize(SimPlayer& player, SimWorld& world)
{
    _player = &player;
    _world = &world;
}

void AIScriptedTaskHandler::Update(Fixed deltaSeconds)
{
    const Fixed minutes = deltaSeconds / 60;
    _elapsedMinutes += minutes;
    QueueTriggers();
    // All pending tasks see this one trigger during this update, and then it is gone: a task still
    // cooling down does not get it later.
    const Trigger trigger = TakeTrigger();
    // Of tasks due in the same update, the last in the list therefore runs first.
    for (std::size_t i = _pending.size(); i-- > 0;) { // backwards: what is done goes
        PendingTask& task = _pending[i];
        // Falls on below zero while a task waits for its trigger. IsDue looks at the sign alone,
        // and a repeat sets the value afresh, so nothing is carried over.
        task.CooldownMinutes -= minutes;
        // Run is reached only when the task is due. If it fails, the strategy change and the
        // repeat count are left alone, and the task is looked at again in the next update.
        if (!IsDue(task, trigger) || !Run(*task.Data))
            continue;
        if (const Data::AIStrategyData* change = task.Data->BaseStrategyData())
            _strategy.ModifyStrat(*change);
        // Repeats come on top of the first run: with NumRepeats 2 the count goes 0, 1, 2, and the
        // task is dropped after its third run.
        const bool isRepeated = task.Data->InfiniteRepeat() || task.RepeatCount < task.Data->NumRepeats();
        if (task.Data->IsRepeatable() && isRepeated) {
            ++task.RepeatCount;
            task.CooldownMinutes = Fixed(task.Data->MinutesBetweenRepeats());
        } else {
            // Shifts only the entries behind i, which have had their turn. The reference task must
            // not be used after this.
            _pending.erase(_pending.begin() + i);
        }
    }
}

// Whose tower fell and who took the slot makes no difference.
void AIScriptedTaskHandler::QueueTriggers()
{
    const auto queue = [this](const TowerSlot& slot, AITaskCondition condition) {
        const Trigger trigger{&slot, condition};
        // The same slot and condition wait in the queue once, however many events report them.
        // After the trigger has been taken, a new event can queue it again.
        if (std::ranges::find(_triggers, trigger) == _triggers.end())
            _triggers.push_back(trigger);
    };
    for (const SimEvent* event : _world->Events.AllEvents()) {
        if (const auto* slugTower = event->As<SlugTowerDestroyedEvent>())
            queue(slugTower->Tower->Slot(), AITaskCondition::TowerDestroyed);
        else if (const auto* defenseTower = event->As<DefenseTowerDestroyedEvent>())
            queue(defenseTower->Tower->Slot(), AITaskCondition::TowerDestroyed);
        else if (const auto* capture = event->As<BuildSlotCapturedEvent>())
            queue(*capture->Slot, AITaskCondition::NodeOccupiedByEnemy);
    }
}

AIScriptedTaskHandler::Trigger AIScriptedTaskHandler::TakeTrigger()
{
    // The empty trigger has no slot, so tasks bound to a place stay put while those that go by
    // time alone still run.
    if (_triggers.empty())
        return {};
    const Trigger trigger = _triggers.front();
    _triggers.pop_front();
    return trigger;
}

bool AIScriptedTaskHandler::IsDue(const PendingTask& task, const Trigger& trigger) const
{
    if (task.CooldownMinutes > 0 || _elapsedMinutes < Fixed(task.Data->MinutesUntilStart()))
        return false;
    // Without a position id the time alone decides, and the task's condition is not looked at.
    // With one, this update's trigger must match both the condition and the slot's id.
    const std::string place = Data::Text(task.Data->PositionId());
    return place.empty() || (trigger.Slot && trigger.Condition == task.Data->Condition() &&
                             EqualsIgnoringCase(trigger.Slot->PositionId, place));
}

bool AIScriptedTaskHandler::Run(const Data::AIScriptableTask& task)
{
    using enum Data::AITask;
    if (_player->CurrentTeam->TeamNumber == TeamNumber::AwayTeam) {
        switch (task.Task()) {
        case SpawnIdleUnitGroup:
            return SpawnUnits(task, ScriptedUnitBehaviourType::Idle);
        case SpawnGuardUnitGroup:
            return SpawnUnits(task, ScriptedUnitBehaviourType::Guard);
        case SpawnPatrolUnitGroup:
            return SpawnUnits(task, ScriptedUnitBehaviourType::Patrol);
        case SpawnNormalUnitGroup:
            return SpawnUnits(task, ScriptedUnitBehaviourType::Normal);
        case DisplayDialogue:
            if (Data::Len(task.TaskParameters()) == 0)
                return false;
            // Only the first parameter is used.
            _world->Events.Add(DialogueEvent(task.TaskParameters()->Get(0)->c_str()));
            return true;
        }
    }
    // Whatever gets here, including a task of a player who is not on the away team, counts as
    // done, so it does not come back each frame as a failure would.
    NoteError(Format("Unrecognized TaskId: {0}", NameOf(task.Task())));
    return true;
}

bool AIScriptedTaskHandler::SpawnUnits(const Data::AIScriptableTask& task, ScriptedUnitBehaviourType behaviour)
{
    const bool isNormal = behaviour == ScriptedUnitBehaviourType::Normal; // walks from its nexus without a waypoint
    const bool isPatrol = behaviour == ScriptedUnitBehaviourType::Patrol;
    // Idle, guard and patrol units need at least one waypoint and one parameter; normal ones pass
    // without either.
    if (!isNormal && (Data::Len(task.WaypointIds()) == 0 || Data::Len(task.TaskParameters()) == 0)) {
        NoteError(Format("Missing waypoint or parameter in TaskId: {0}", NameOf(task.Task())));
        return false;
    }

    SimCommand_SpawnScriptedUnit order;
    order.BehaviourType = behaviour;
    for (const flatbuffers::String* slugId : Data::Each(task.TaskParameters()))
        order.UnitRefIds.push_back(slugId->str());
    // Normal and patrol units collect all the waypoints that are found and skip the others with an
    // error. Idle and guard units look at the first id alone and fail if it is unknown. With the
    // ids B and C, of which B is unknown, a patrol gets C, while a guard is not spawned.
    for (const flatbuffers::String* waypointId : Data::Each(task.WaypointIds())) {
        const auto position = _world->Managers.WaypointManager->TryGetPositionForId(waypointId->string_view());
        if (position)
            order.Waypoints.emplace_back(*position);
        else
            NoteError(Format("Did not find slot with position Id: {0}", waypointId->string_view()));
        if (isNormal || isPatrol)
            continue;
        if (!position)
            return false;
        break; // one place is all that these need
    }
    GiveOrder(*_player, std::move(order));
    return true;
}

void AIScriptedTaskHandler::NoteError(const std::string& error)
{
    // A failing task is tried again every frame and would otherwise add the same text each time.
    if (std::ranges::find(_encounteredErrors, error) == _encounteredErrors.end())
        _encounteredErrors.push_back(error);
}

void AIScriptedTaskHandler::PopulateStatusStrings(std::vector<std::string>& lines) const
{
    lines.push_back("StratIndex: "); // a script has none
    _strategy.PopulateWeightStrings(lines);
    lines.push_back("Encountered Errors:");
    lines.insert(lines.end(), _encounteredErrors.begin(), _encounteredErrors.end());
}

} // namespace QvSim
