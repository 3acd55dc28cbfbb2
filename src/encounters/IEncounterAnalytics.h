#pragma once
struct ArenaConfig;
namespace Data
{
struct LevelSetupData;
}

enum class EncounterState { Start, Won, Lost };

// Where battles report how they went, so that designers learn which levels are too hard. Nothing that is reported
// tells who played.
class IEncounterAnalytics
{
public:
    virtual ~IEncounterAnalytics() = default;
    // Before a battle is reported as started: what the player brings goes with all reports of it.
    virtual void SetEncounterInfo(const ArenaConfig& /*battle*/) {}
    virtual void ReportLevelState(EncounterState state, const Data::LevelSetupData& level) = 0;
    virtual void ReportQuickPlayOutcome(EncounterState state) = 0;
};
