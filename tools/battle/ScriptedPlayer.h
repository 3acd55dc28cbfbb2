#pragma once
#include "sim/ai/GiveOrder.h"
#include "sim/ai/ISimAI.h"
#include "sim/entities/Nexus.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

#include <memory>
#include <random>
#include <string>

// Somebody who taps now and then, for finding out how the campaign feels. Unlike the game's own opponents they draw
// random numbers: their hesitations.
class ScriptedPlayer : public QvSim::ISimAI
{
public:
    explicit ScriptedPlayer(unsigned seed) : _random(seed) {}
    void Initialize(QvSim::SimWorld& world, QvSim::SimPlayer& player) override;
    void Update(Fixed deltaSeconds) override;

protected:
    virtual Fixed SecondsToNextOrder() = 0;
    virtual void Act() = 0;

    template <class Command>
    bool Order(Command command)
    {
        QvSim::GiveOrder(*Player, std::move(command));
        return true;
    }
    bool Send(QvSim::WaypointTargetData target);
    bool StormNexus();                                                   // as who drags slugs onto the nexus
    bool Cast(const QvSim::GorvaldAbility& ability, FixedVector2 place); // false while it can't be
    int Below(int bound) { return static_cast<int>(_random() % static_cast<unsigned>(bound)); }

    const QvSim::BaseQuerier& Bases() const { return World->Querier->Bases; }
    QvSim::UnitAgentQuerier& Units() const { return World->Querier->Units; }
    QvSim::TeamNumber Team() const { return Player->CurrentTeam->TeamNumber; }
    QvSim::FactionSpecifier Ours() const { return QvSim::FactionSpecifier::AlliesOf(Team()); }
    QvSim::FactionSpecifier Foes() const { return QvSim::FactionSpecifier::EnemiesOf(Team()); }
    const QvSim::Nexus& Home() const { return *Bases().TryGetNexus(Team()); }
    FixedVector2 EnemyNexus() const { return Bases().GetEnemyNexus(Team())->Position; }

    QvSim::SimWorld* World = nullptr;
    QvSim::SimPlayer* Player = nullptr;
    Fixed Clock;
    Fixed NextOrderAt = 6;

private:
    std::mt19937 _random;
};

// By a name of PlayStyle::All(), or one of these: "blind" goes through a fixed round of taps and never looks,
// "blindtrain" trains on its round, too, "blinddefend" saves up for defense towers besides; "thoughtful" counters,
// defends, takes geysers, and attacks when it is stronger.
std::unique_ptr<QvSim::ISimAI> MakeScriptedPlayer(const std::string& name, unsigned seed);
