#include "party/services/HostedServices.h"

#include "base/Random.h"

namespace
{
constexpr double RetryMilliseconds = 1000;

bool IsAnswer(const ServiceFailure& failure) // "no such lobby", "not a member"
{
    return failure.Reason == 403 || failure.Reason == 404;
}
} // namespace

Task<std::chrono::system_clock::time_point> HostedAuthService::ServerTime()
{
    const TimeAnswer answer = co_await _client.CallWithoutToken<TimeAnswer>("time");
    co_return std::chrono::system_clock::time_point(std::chrono::milliseconds(answer.UnixMilliseconds));
}

Task<std::vector<NewsEntry>> HostedAuthService::News()
{
    co_return (co_await _client.CallWithoutToken<NewsAnswer>("news")).Entries;
}

// ---------------------------------------------------------------- lobbies

template <class Answer>
Task<Answer> HostedLobbyService::CallPatiently(std::string name, LobbyReference lobby)
{
    for (;;) {
        try {
            co_return co_await _client.Call<Answer>(name, lobby);
        } catch (const ServiceFailure& failure) {
            if (IsAnswer(failure))
                throw;
        }
        co_await _frames.Delay(RetryMilliseconds, DelayClock::Real);
    }
}

Task<Lobby> HostedLobbyService::Create(LobbyDraft draft)
{
    draft.Wish = NewId();
    return _client.Call<Lobby>("lobby/create", std::move(draft));
}

Task<Lobby> HostedLobbyService::Get(LobbyReference lobby)
{
    return CallPatiently<Lobby>("lobby/get", std::move(lobby));
}

Task<> HostedLobbyService::Heartbeat(std::string lobbyId)
{
    return CallPatiently<NoContent>("lobby/heartbeat", {.Id = std::move(lobbyId)});
}

Task<std::vector<Lobby>> HostedLobbyService::Query(std::vector<LobbyFilter> filters)
{
    co_return (co_await _client.Call<LobbyList>("lobby/query", LobbySearch{std::move(filters)})).Lobbies;
}

Task<Lobby> HostedLobbyService::QuickJoin(LobbyPlayer player, std::vector<LobbyFilter> filters,
                                          std::vector<std::string> avoided)
{
    return _client.Call<Lobby>("lobby/quickjoin",
                               LobbySearch{std::move(filters), std::move(player), std::move(avoided)});
}

Task<Lobby> HostedLobbyService::JoinById(std::string lobbyId, LobbyPlayer player)
{
    return _client.Call<Lobby>("lobby/join", LobbyJoin{.Id = std::move(lobbyId), .Player = std::move(player)});
}

Task<Lobby> HostedLobbyService::JoinByCode(std::string code, LobbyPlayer player)
{
    return _client.Call<Lobby>("lobby/join", LobbyJoin{.Code = std::move(code), .Player = std::move(player)});
}

Task<Lobby> HostedLobbyService::UpdatePlayer(std::string lobbyId, std::string allocationId)
{
    return _client.Call<Lobby>("lobby/player",
                               LobbyReference{.Id = std::move(lobbyId), .AllocationId = std::move(allocationId)});
}

Task<> HostedLobbyService::RemovePlayer(std::string lobbyId, std::string playerId)
{
    return _client.Call<NoContent>("lobby/remove",
                                   LobbyReference{.Id = std::move(lobbyId), .PlayerId = std::move(playerId)});
}

Task<> HostedLobbyService::Delete(std::string lobbyId)
{
    return _client.Call<NoContent>("lobby/delete", LobbyReference{.Id = std::move(lobbyId)});
}

Task<std::vector<std::string>> HostedLobbyService::Joined()
{
    co_return (co_await _client.Call<LobbyIds>("lobby/joined", NoContent())).Ids;
}

// ---------------------------------------------------------------- relay

std::string HostedRelayService::Note(const RelayAnswer& allocated)
{
    _places[allocated.AllocationId] = allocated.Address;
    return allocated.AllocationId;
}

Task<std::string> HostedRelayService::Allocate(int mostClients)
{
    co_return Note(co_await _client.Call<RelayAnswer>("relay/allocate", RelayRequest{mostClients}));
}

Task<std::string> HostedRelayService::JoinCode(std::string allocationId)
{
    const RelayRequest request{.AllocationId = allocationId};
    co_return (co_await _client.Call<RelayAnswer>("relay/code", request, _places[allocationId])).JoinCode;
}

Task<std::string> HostedRelayService::Join(std::string joinCode)
{
    const RelayRequest request{.JoinCode = std::move(joinCode)};
    RelayAnswer answer = co_await _client.Call<RelayAnswer>("relay/join", request);
    if (answer.AllocationId.empty()) // the match is on another relay
        answer = co_await _client.Call<RelayAnswer>("relay/join", request, answer.Address);
    co_return Note(answer);
}
