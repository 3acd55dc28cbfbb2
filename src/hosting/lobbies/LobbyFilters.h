#pragma once
#include "online/services/ServiceRecords.h"

bool Matches(const Lobby& lobby, const std::vector<LobbyFilter>& filters); // all of them
bool IsIndex(const std::string& text);                                     // S1 to S5, N1 to N5
inline int FreeSeats(const Lobby& lobby)
{
    return lobby.MaxPlayers - static_cast<int>(lobby.Players.size());
}
