#pragma once
#include "sim/ai/ISimAI.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <random>

// Plays as a sensible person would who is not in a hurry: one order every 5 to 10 seconds, by a rule of thumb. It finds
// out whether the campaign can be won. Unlike the game's own opponents it draws random numbers, its hesitations.
class CasualPlayer final : public QvSim::ISimAI
{
public:
    explicit CasualPlayer(unsigned seed) : _random(seed), _favourite(Below(4)) {}
    void Initialize(QvSim::SimWorld& world, QvSim::SimPlayer& player) override;
    void Update(Fixed deltaSeconds) override;

private:
    void Act();
    // Each gives an order and says so, or finds nothing to do.
    bool Build();
    bool SendSlugs();
    bool Improve();
    bool CastAbility();

    template <class Command>
    bool Order(Command command)
    {
        command.PlayerNumber = _player->PlayerNumber.Value;
        _player->LocalCommandInterface->PushCommand(std::move(command));
        return true;
    }
    int Below(int bound) { return static_cast<int>(_random() % static_cast<unsigned>(bound)); }
    QvSim::TeamNumber Team() const { return _player->CurrentTeam->TeamNumber; }
    const QvSim::Nexus& Home() const { return *_world->Querier->Bases.TryGetNexus(Team()); }
    bool IsThreatened() const;

    std::mt19937 _random;
    const int _favourite; // the place in the loadout of the slug kind that it builds first
    QvSim::SimWorld* _world = nullptr;
    QvSim::SimPlayer* _player = nullptr;
    Fixed _clock;
    Fixed _nextOrderAt = 6;
    Fixed _lastSentAt;
    int _groupSize = 5; // slugs that it waits for before it sends them
};
