#pragma once
#include "ScriptedPlayer.h"

#include <span>

// How somebody likes to win. The campaign should leave room for all of them.
struct PlayStyle {
    std::string_view Name;
    int GroupSize = 4;            // slugs that it sends to take something
    int ArmySize = 8;             // slugs that it gathers to attack, or up to half as many again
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
// won.
class CasualPlayer final : public ScriptedPlayer
{
public:
    CasualPlayer(const PlayStyle& style, unsigned seed) : ScriptedPlayer(seed), _style(style), _nextKind(Below(4)) {}

private:
    Fixed SecondsToNextOrder() override;
    void Act() override;
    // Each gives an order and says so, or finds nothing to do.
    bool Build();
    bool SendSlugs();
    bool IsPenFull() const;
    const QvSim::BaseEntity* FindPrize() const;
    bool Improve();
    bool ImproveIncome();
    bool ImproveCheapestTower();
    bool Train();
    const QvSim::UnitAgent* FindCrowd() const;
    bool CastAbility();
    bool Teleport(const QvSim::GorvaldAbility& ability, const QvSim::UnitAgent& foe);
    bool IsThreatened() const;

    const PlayStyle& _style;
    int _nextKind; // that it builds a tower for: its place in the loadout
    bool _wantsPrize = _style.Captures;
    int _armySize = _style.ArmySize;
};
