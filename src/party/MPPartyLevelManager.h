#pragma once
#include "data/DesignRecords.h"
#include "data/Record.h"
#include "reactive/Task.h"

#include <string>

class Container;
class FrameWaits;
class MPGameSession;
class MPGameSessionManager;
class MPPartyService;
class PlayerCommunicatorDirectory;

// Leads a party into the battle that its host has chosen.
class MPPartyLevelManager final
{
public:
    struct Choice {
        Data::Record<Data::IslandData> Island;
        Data::Record<Data::LevelSetupData> Level;
    };

    explicit MPPartyLevelManager(Container& services);

    // What the host tells the others. None: he has told nothing yet, or something that this game doesn't know.
    std::optional<Choice> HostsChoice() const;

    // Each tells whether the way into the battle has begun. Without a Gorvald nobody goes. The others hear of the
    // stage before its story is told, so that all hear it at once, and follow as soon as the host is there: also out of
    // a story that he has not heard himself.
    Task<bool> LaunchMatch(std::string islandId, std::string levelId, CancelToken token = {}); // at the host
    Task<bool> PrepareForMPMatch(CancelToken token);                                           // at the others
    void LeaveParty();

private:
    MPGameSession* Session() const;
    bool IsHostReady() const;
    Task<> TellStory(const std::optional<Choice>& choice, CancelToken token) const;
    bool EnterArena(const std::optional<Choice>& choice);

    Container& _services; // for what makes a battle
    MPGameSessionManager& _sessions;
    const PlayerCommunicatorDirectory& _players;
    const Data::QvDataLibrary& _library;
    FrameWaits& _frames;
    MPPartyService& _party;
};
