#pragma once
#include "online/services/ServiceRecords.h"
#include "reactive/Task.h"

// Where players find each other. Calls fail with a ServiceFailure. Answers may overtake each other: a lobby of a lower
// version than one that is known is no news.
class ILobbyService
{
public:
    virtual ~ILobbyService() = default;

    virtual Task<Lobby> Create(LobbyDraft draft) = 0;
    virtual Task<std::vector<Lobby>> Query(std::vector<LobbyFilter> filters) = 0; // some that match, in no order
    // Or NoOpenLobbies. Those to avoid are lobbies that it has found before, and in whose match nobody let him.
    virtual Task<Lobby> QuickJoin(LobbyPlayer player, std::vector<LobbyFilter> filters,
                                  std::vector<std::string> avoided) = 0;
    virtual Task<Lobby> JoinById(std::string lobbyId, LobbyPlayer player) = 0;
    virtual Task<Lobby> JoinByCode(std::string code, LobbyPlayer player) = 0;
    // The host can keep the seats of silent guests, for as long as he goes on asking, and tells who has been with him.
    virtual Task<Lobby> Get(LobbyReference lobby) = 0;
    virtual Task<Lobby> Update(LobbyChange change) = 0;
    virtual Task<Lobby> UpdatePlayer(std::string lobbyId, std::string allocationId) = 0;
    virtual Task<> RemovePlayer(std::string lobbyId, std::string playerId) = 0;
    virtual Task<> Heartbeat(std::string lobbyId) = 0;
    virtual Task<> Delete(std::string lobbyId) = 0;
    virtual Task<std::vector<std::string>> Joined() = 0; // the signed-in player's lobbies
};
