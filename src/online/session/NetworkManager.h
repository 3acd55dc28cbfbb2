#pragma once
#include "online/connection/IConnection.h"
#include "online/objects/NetworkObject.h"
#include "reactive/Event.h"
#include "reactive/Task.h"

#include <map>
#include <set>

// A session between a host, who is a player too, and his clients. The host spawns objects, which then exist on every
// device; whatever their members say arrives in order. Everything happens on the main thread, inside Update or inside
// the call that causes it.
class NetworkManager final
{
public:
    explicit NetworkManager(unsigned ticksPerSecond = 15);
    ~NetworkManager();
    NetworkManager(const NetworkManager&) = delete;

    // Every device knows the same ones, under the same names. A later one takes the place of an earlier.
    void AddTemplate(NetworkTemplate known) { _templates.insert_or_assign(known.Name, std::move(known)); }

    void StartHost(std::unique_ptr<IConnection> connection);
    void StartClient(std::unique_ptr<IConnection> connection);
    // Everything despawns inside this call. What was said before still reaches the others, unless it is discarded.
    void Shutdown(bool discardQueued = false);
    void Update(double seconds); // once a frame: hears the others, then ticks

    bool IsListening() const { return _connection != nullptr; }
    bool IsCutOff() const { return IsListening() && _connection->IsCutOff(); } // for a while: it may come back
    // Its connection broke, and it was not heard since: neither while it may come back, nor once it was given up.
    bool IsAway(ClientId client) const { return _away.contains(client); }
    bool IsHost() const { return IsListening() && _isHost; }
    bool ShutdownInProgress() const { return _closing != nullptr; }
    unsigned TickRate() const { return _tickRate; } // a client takes that of the host
    ClientId LocalClientId() const { return _localClientId; }

    // --- For the host
    NetworkObject* SpawnAsPlayerObject(std::string_view templateName, ClientId owner); // null: not the host, or unknown
    void Despawn(NetworkObject& object);
    void Disconnect(ClientId client, std::string_view why);
    std::optional<ClientId> IdOf(const std::string& playerId) const; // none: he was never in this session
    // Whether this player may come in, for which he waits at the door, and may stay. Not set: everybody.
    std::function<Task<bool>(std::string playerId)> MayJoin;

    Event<ClientId> OnClientConnected;    // the host's own too; a client hears only of itself
    Event<ClientId> OnClientDisconnected; // when its objects have despawned
    Event<ClientId> OnClientAway;         // at the host: its connection broke, and it may come back
    Event<ClientId> OnClientBack;
    Event<> OnTransportFailure; // this device has lost its connection, and all objects with it
    Event<> OnNetworkTick;

private:
    friend NetworkMember;
    struct Peer {
        LinkId Link;
        ClientId Id;
        double MessagesAllowed; // grows with time
        int Refused = 0;
    };
    static constexpr ClientId Nobody = ~ClientId(0);

    void Start(std::unique_ptr<IConnection> connection, bool isHost);
    void Handle(const ConnectionEvent& event);
    void Tick(double seconds);
    std::unique_ptr<IConnection> End(); // all objects despawn

    // --- As the host
    Task<> AnswerTheDoor(LinkId link, std::string playerId);
    void LoseClient(LinkId link, const std::string& why);
    void NoteWhetherAway(LinkId link, bool isAway);
    void AskWhoMayStay(double seconds);
    Task<> AskWhetherHeMayStay(ClientId client);
    void Admit(LinkId link, const std::string& playerId);
    void Remove(ClientId client);
    void HearClient(Peer& peer, MessageReader message);
    Peer* FindPeer(LinkId link);
    std::vector<std::string> SpawnMessages(const NetworkObject& object) const;

    // --- As a client. False: the host says what can't be.
    bool HearHost(MessageReader message);
    bool HearWelcome(MessageReader& message);
    bool HearSpawn(MessageReader& message);
    void LoseHost(std::string_view why);

    NetworkObject* Build(std::string_view templateName, std::uint32_t id, ClientId owner);
    NetworkObject* Find(std::uint32_t id) const;
    void Take(NetworkObject& object); // out of the session; it is destroyed when nobody can be inside it any more
    void SendToHost(std::string message);
    void SendToClients(const std::string& message, ClientId except = HostClientId);

    std::map<std::string, NetworkTemplate, std::less<>> _templates;
    const unsigned _ownTickRate;
    unsigned _tickRate = _ownTickRate;
    double _untilTick = 0;
    double _untilQuestion = 0;

    std::unique_ptr<IConnection> _connection;
    std::unique_ptr<IConnection> _closing; // says what is left to say
    double _closingFor = 0;
    bool _isHost = false;
    ClientId _localClientId = Nobody;                     // until the connection stands
    std::vector<std::unique_ptr<NetworkObject>> _objects; // oldest first
    std::vector<std::unique_ptr<NetworkObject>> _gone;
    std::uint32_t _lastObjectId = 0;

    std::vector<Peer> _peers;
    std::set<ClientId> _away;
    std::set<LinkId> _atTheDoor;
    CancelSource _ended;                          // this session
    std::map<std::string, ClientId> _idsByPlayer; // of all who have been in this session
};
