#pragma once
#include "base/Fixed.h"
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "schema/types_generated.h"

#include <deque>
#include <string>
#include <vector>

namespace QvSim
{

class AIStrategy;
class SimPlayer;
class SimWorld;
class TowerSlot;
enum class ScriptedUnitBehaviourType : std::int32_t;

// What a level makes its computer opponent do at given minutes, or when something happens at a named tower slot.
class AIScriptedTaskHandler
{
public:
    AIScriptedTaskHandler(AIStrategy& strategy, const std::vector<Data::Record<Data::AIScriptableTask>>& tasks);
    void Initialize(SimPlayer& player, SimWorld& world);
    void Update(Fixed deltaSeconds); // every frame

    const std::vector<std::string>& EncounteredErrors() const { return _encounteredErrors; } // each once
    void PopulateStatusStrings(std::vector<std::string>& lines) const;

private:
    struct PendingTask {
        Data::Record<Data::AIScriptableTask> Data;
        int RepeatCount = 0;
        Fixed CooldownMinutes;
    };
    // Something that happened at a slot. They are answered one a frame.
    struct Trigger {
        const TowerSlot* Slot = nullptr;
        Data::AITaskCondition Condition = Data::AITaskCondition::None;

        bool operator==(const Trigger&) const = default;
    };

    void QueueTriggers();
    Trigger TakeTrigger();
    bool IsDue(const PendingTask& task, const Trigger& trigger) const;
    bool Run(const Data::AIScriptableTask& task); // false when it could not be done and has to be tried again
    bool SpawnUnits(const Data::AIScriptableTask& task, ScriptedUnitBehaviourType behaviour);
    void NoteError(const std::string& error);

    AIStrategy& _strategy;
    std::vector<PendingTask> _pending;
    std::deque<Trigger> _triggers;
    std::vector<std::string> _encounteredErrors;
    SimPlayer* _player = nullptr;
    SimWorld* _world = nullptr;
    Fixed _elapsedMinutes;
};

} // namespace QvSim
