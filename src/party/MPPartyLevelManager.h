#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "reactive/Task.h"

#include <string>

class Container;
class MPGameSession;

// Leads a party into the battle that its host has chosen.
class MPPartyLevelManager final
{
public:
    struct Choice {
        Data::Record<Data::IslandData> Island;
        Data::Record<Data::LevelSetupData> Level;
    };

    explicit MPPartyLevelManager(Container& services) : _services(services) {}

    // What the host tells the others. None: he has told nothing yet, or something that this game doesn't know.
    std::optional<Choice> HostsChoice() const;

    // Each tells whether the way into the battle has begun. Without a Gorvald nobody goes.
    Task<bool> LaunchMatch(std::string islandId, std::string levelId); // at the host
    Task<bool> PrepareForMPMatch(CancelToken token);                   // at the others, when he is ready
    void LeaveParty();

private:
    MPGameSession* Session() const;
    bool IsHostReady() const;
    bool EnterArena(const std::optional<Choice>& choice);

    Container& _services;
};
