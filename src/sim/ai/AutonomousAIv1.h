#pragma once
#include "sim/ai/AIScriptedTaskHandler.h"
#include "sim/ai/AIStrategy.h"
#include "sim/ai/AISurveyor.h"
#include "sim/ai/AITaskManager.h"
#include "sim/ai/AIUnitBuilder.h"
#include "sim/ai/ISimAI.h"
#include "sim/players/EncounterSetup.h"
#include "sim/world/Timers.h"

#include <optional>

namespace QvSim
{

// The computer opponent. Once a second it looks at the battle and lets its most urgent task act; what its level has
// scripted runs beside that.
class AutonomousAIv1 final : public ISimAI
{
public:
    explicit AutonomousAIv1(const EncounterSetup::AISetup& setup);
    ~AutonomousAIv1() override { Dispose(); }

    void Initialize(SimWorld& world, SimPlayer& player) override; // the player has its command queue already
    void Update(Fixed deltaSeconds) override;
    void Dispose(); // gives up what it was about, and does nothing more but what its level has scripted

    // For developers who want to know what it thinks.
    const std::vector<std::unique_ptr<AITask>>& AllTasks() const { return _tasks.AllTasks(); }
    void PopulateStatusStrings(std::vector<std::string>& lines) const;

private:
    AIStrategy _strategy;
    AIScriptedTaskHandler _script;
    std::optional<AISurveyor> _surveyor;
    std::optional<AIUnitBuilder> _unitBuilder;
    AITaskManager _tasks;
    RepeatingTimer _tick{1};
};

} // namespace QvSim
