#pragma once
#include "sim/ai/ISimAI.h"
#include "sim/commands/LocalSimCommandQueue.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/world/SimWorld.h"

#include <random>
#include <span>

// How somebody likes to win. The campaign should leave room for all of them.
struct PlayStyle {
    std::string_view Name;
    int GroupSize = 4;            // slugs it gathers before it first sends them
    int SlugTowersPerDefense = 3; // 0: no defense towers
    bool Captures = true;         // geysers and slots, on the way to the enemy's nexus
    bool IncomeFirst = false;
    bool CastsGladly = false;
    bool Sends = true;
    int Savings = 0; // energy that it has to have before it thinks of improving anything
    int Haste = 5;   // the least seconds between two orders; up to twice as many

    static std::span<const PlayStyle> All(); // the casual one first
};

// Plays as a sensible person would who is not in a hurry, by a rule of thumb. It finds out whether the campaign can be
// won. Unlike the game's own opponents it draws random numbers, its hesitations.
class CasualPlayer final : public QvSim::ISimAI
{
public:
    CasualPlayer(const PlayStyle& style, unsigned seed) : _style(style), _random(seed), _favourite(Below(4)) {}
    void Initialize(QvSim::SimWorld& world, QvSim::SimPlayer& player) override;
    void Update(Fixed deltaSeconds) override;

private:
    void Act();
    // Each gives an order and says so, or finds nothing to do.
    bool Build();
    bool SendSlugs();
    bool Improve();
    bool ImproveIncome();
    bool ImproveCheapestTower();
    bool Train();
    const QvSim::UnitAgent* FindCrowd() const;
    bool CastAbility();
    bool Teleport(const QvSim::GorvaldAbility& ability, const QvSim::UnitAgent& foe);
    bool Cast(const QvSim::GorvaldAbility& ability, FixedVector2 position);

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

    const PlayStyle& _style;
    std::mt19937 _random;
    const int _favourite; // the place in the loadout of the slug kind that it builds first
    QvSim::SimWorld* _world = nullptr;
    QvSim::SimPlayer* _player = nullptr;
    Fixed _clock;
    Fixed _nextOrderAt = 6;
    Fixed _lastSentAt;
    int _groupSize = _style.GroupSize; // slugs that it waits for before it sends them
};
