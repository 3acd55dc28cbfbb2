#pragma once
#include "party/match/MPGameSession.h"

class ArenaEncounterGenerationService;
class Container;
class LocalProfile;
class PlayerItemLoadout;
class IReadOnlyOnlinePlayerInfo;

// Holds the one online session: from the moment when a party stands until it ends.
class MPGameSessionManager final
{
public:
    explicit MPGameSessionManager(Container& services);

    const ReadOnlyReactiveProperty<MPGameSession*>& ActiveSession() const { return _active; } // or null
    bool HasActiveSession() const { return _session != nullptr; }
    Observable<MPGameSession*> HasActiveSessionReactiveProperty() const; // the present one, and each that begins

    // Shows his party the player's name and loadout. False without a party, or without a Gorvald.
    bool TryInitializeMPSession();
    bool TrySetCurrentLoadout();
    PlayerItemLoadout GetPlayerLoadout(int savedLoadoutIndex) const; // as it would be shown
    void SetupArena(const std::string& islandId, const std::string& levelId);
    void ClearActiveSession();

private:
    const LocalProfile& _profile;
    const IReadOnlyOnlinePlayerInfo& _playerInfo;
    const ArenaEncounterGenerationService& _encounters;
    PlayerCommunicatorDirectory& _directory;
    std::unique_ptr<MPGameSession> _session;
    ReactiveProperty<MPGameSession*> _active{nullptr};
    DisposableGroup _ties;
};
