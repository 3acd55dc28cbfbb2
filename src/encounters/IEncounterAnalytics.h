#pragma once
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
    virtual void ReportLevelState(EncounterState state, const Data::LevelSetupData& level) = 0;
    virtual void ReportQuickPlayOutcome(EncounterState state) = 0;
};
