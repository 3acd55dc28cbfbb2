#pragma once
#include "sim/players/TeamNumber.h"

#include <string_view>
#include <utility>
#include <vector>

namespace QvSim
{

enum class AllianceStatus { Neutral, Allied, Belligerent };

struct AllianceInfo {
    TeamNumber FromTeam;
    TeamNumber ToTeam;
    AllianceStatus AllianceStatus = QvSim::AllianceStatus::Neutral;
};

// What teams have declared towards each other. A declaration has a direction: the other side may see it differently.
class AllianceMapper
{
public:
    using Declarations = std::vector<std::pair<TeamNumber, std::vector<TeamNumber>>>; // by declaring team

    AllianceInfo GetAllianceInfo(TeamNumber from, TeamNumber to) const; // each is its own ally
    bool IsDeclaredAlly(TeamNumber a, TeamNumber b) const { return HasDeclared(AllDeclaredAllies, a, b); }
    bool IsDeclaredBelligerent(TeamNumber a, TeamNumber b) const { return HasDeclared(AllDeclaredBelligerents, a, b); }

    // All that a team has declared; null when it has declared nothing.
    const std::vector<TeamNumber>* GetDeclaredAlliesOrNull(TeamNumber a) const { return Find(AllDeclaredAllies, a); }
    const std::vector<TeamNumber>* GetDeclaredBelligerentsOrNull(TeamNumber a) const
    {
        return Find(AllDeclaredBelligerents, a);
    }

    // Both throw std::invalid_argument, and declare nothing, when what stands already speaks against it.
    void AddDeclaredAlly(TeamNumber a, TeamNumber b, bool isMutual);
    void AddDeclaredBelligerent(TeamNumber a, TeamNumber b, bool isMutual);

    // To be walked, in the order of each team's first declaration.
    Declarations AllDeclaredAllies;
    Declarations AllDeclaredBelligerents;

private:
    static const std::vector<TeamNumber>* Find(const Declarations& declarations, TeamNumber a);
    static bool HasDeclared(const Declarations& declarations, TeamNumber a, TeamNumber b);
    static void Declare(Declarations& declarations, TeamNumber a, TeamNumber b);
};

} // namespace QvSim
