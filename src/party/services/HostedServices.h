#pragma once
#include "party/services/IAuthService.h"
#include "party/services/ILobbyService.h"
#include "party/services/IRelayService.h"
#include "party/services/ServiceClient.h"
#include "reactive/FrameWaits.h"

#include <map>

// The online services as `./serve` answers them.

class HostedAuthService final : public IAuthService
{
public:
    explicit HostedAuthService(ServiceClient& client) : _client(client) {}

    bool IsInitialized() const override { return true; } // there is nothing to wait for
    Task<> Initialize() override { return {}; }
    bool IsSignedIn() const override { return _client.IsSignedIn(); }
    Task<> SignInAnonymously() override { return _client.SignIn(); }
    std::string PlayerId() const override { return _client.PlayerId(); }
    Task<std::chrono::system_clock::time_point> ServerTime() override;
    Task<std::vector<NewsEntry>> News() override;

private:
    ServiceClient& _client;
};

class HostedLobbyService final : public ILobbyService
{
public:
    HostedLobbyService(ServiceClient& client, FrameWaits& frames) : _client(client), _frames(frames) {}

    Task<Lobby> Create(LobbyDraft draft) override;
    Task<std::vector<Lobby>> Query(std::vector<LobbyFilter> filters) override;
    Task<Lobby> QuickJoin(LobbyPlayer player, std::vector<LobbyFilter> filters,
                          std::vector<std::string> avoided) override;
    Task<Lobby> JoinById(std::string lobbyId, LobbyPlayer player) override;
    Task<Lobby> JoinByCode(std::string code, LobbyPlayer player) override;
    Task<Lobby> Get(LobbyReference lobby) override;
    Task<Lobby> Update(LobbyChange change) override { return _client.Call<Lobby>("lobby/update", std::move(change)); }
    Task<Lobby> UpdatePlayer(std::string lobbyId, std::string allocationId) override;
    Task<> RemovePlayer(std::string lobbyId, std::string playerId) override;
    Task<> Heartbeat(std::string lobbyId) override;
    Task<> Delete(std::string lobbyId) override;
    Task<std::vector<std::string>> Joined() override;

private:
    // A match must not end because nobody answers: only what the services say themselves counts.
    template <class Answer>
    Task<Answer> CallPatiently(std::string name, LobbyReference lobby);

    ServiceClient& _client;
    FrameWaits& _frames;
};

class HostedRelayService final : public IRelayService
{
public:
    explicit HostedRelayService(ServiceClient& client) : _client(client) {}

    Task<std::string> Allocate(int mostClients) override;
    Task<std::string> JoinCode(std::string allocationId) override;
    Task<std::string> Join(std::string joinCode) override;
    std::unique_ptr<IConnection> Connect(const std::string& allocationId) override
    {
        return _client.Connect(allocationId, _places[allocationId]);
    }

private:
    std::string Note(const RelayAnswer& allocated); // gives its id

    ServiceClient& _client;
    std::map<std::string, std::string> _places; // of the relays, by allocation: there may be several
};
