#pragma once
#include "base/Log.h"
#include "sim/ai/AIStrategy.h"
#include "sim/ai/AISurveyor.h"
#include "sim/ai/GiveOrder.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <string>
#include <vector>

namespace QvSim
{

class AIUnitBuilder;

// Something that a computer opponent may set its mind to. Once a second every task says how urgent it is, and the most
// urgent one acts, by the same orders that a human gives.
class AITask
{
public:
    // What all tasks of an opponent share.
    struct Config {
        SimPlayer& Player;
        SimWorld& World;
        const AISurveyor& Surveyor;
        const AIStrategy& Strategy;
        AIUnitBuilder& UnitBuilder;
    };

    virtual ~AITask() = default;
    AITask(const AITask&) = delete;

    const char* const Name;
    Fixed Urgency; // at the last update
    bool IsActive = false;

    void Update(Fixed seconds)
    {
        if (IsActive)
            OnUpdateActive(seconds);
        else
            OnUpdateInactive(seconds);
        Urgency = RecalculateUrgency();
    }
    void BecomeActive() // acts from the next update on
    {
        Log::Detail("AI - {0} Becoming Active: QvSim.{1}", Player.PlayerNumber, Name);
        IsActive = true;
        OnBecomeActive();
    }
    void BecomeInactive()
    {
        IsActive = false;
        OnBecomeInactive();
    }
    virtual void PopulateStatusStrings(std::vector<std::string>&) const {} // for developers

protected:
    AITask(const char* name, const Config& config)
        : Name(name),
          Player(config.Player),
          World(config.World),
          Querier(*config.World.Querier),
          Surveyor(config.Surveyor),
          Strategy(config.Strategy),
          UnitBuilder(config.UnitBuilder)
    {
    }

    virtual Fixed RecalculateUrgency() = 0;
    virtual void OnUpdateActive(Fixed seconds) = 0;
    virtual void OnUpdateInactive(Fixed) {}
    virtual void OnBecomeActive() {}
    virtual void OnBecomeInactive() {}

    TeamNumber Team() const { return Player.CurrentTeam->TeamNumber; }

    SimPlayer& Player;
    SimWorld& World;
    const GameQuerier& Querier;
    const AISurveyor& Surveyor;
    const AIStrategy& Strategy;
    AIUnitBuilder& UnitBuilder;
};

} // namespace QvSim
