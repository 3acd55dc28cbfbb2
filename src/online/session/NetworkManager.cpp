/*
 * Runs a session over one connection, as its host or as a client. Update takes the connection's
 * events and Handle passes them on: the host lets players in through AnswerTheDoor and Admit and
 * checks what clients say in HearClient, while a client follows the host's messages in HearHost.
 * Nothing but a Welcome counts for a client until it has set _localClientId, which also starts the
 * ticks. Listeners and objects may end the session or a client's place while they run, so the code
 * looks things up again after calling them.
 */
#include "online/session/NetworkManager.h"

#include "base/Log.h"
#include "online/objects/NetworkBehaviour.h"
#include "online/session/SessionMessage.h"

namespace
{
constexpr int MostEventsPerUpdate = 2000; // the rest waits for the next frame
constexpr double MostSecondsToCatchUp = 1;
constexpr double MostSecondsToClose = 2;
constexpr double SecondsBetweenQuestions = 2; // whether everybody may stay
constexpr std::size_t MostObjects = 64;
constexpr double MessagesPerSecond = 100;   // of one client, who says far less
constexpr double MostMessagesAtOnce = 1000; // what has piled up while the network was gone
constexpr int MostRefused = 20;
constexpr unsigned MostTicksPerSecond = 60;

std::string Because(const std::string& why)
{
    return why.empty() ? "." : ": " + why;
}
} // namespace

NetworkManager::NetworkManager(unsigned ticksPerSecond) : _ownTickRate(ticksPerSecond) {}

NetworkManager::~NetworkManager()
{
    End();
}

void NetworkManager::StartHost(std::unique_ptr<IConnection> connection)
{
    Start(std::move(connection), true);
}

void NetworkManager::StartClient(std::unique_ptr<IConnection> connection)
{
    Start(std::move(connection), false);
}

void NetworkManager::Start(std::unique_ptr<IConnection> connection, bool isHost)
{
    if (IsListening())
        throw std::logic_error("A session is running already.");
    _connection = std::move(connection);
    _isHost = isHost;
    // A client may have taken over the host's rate in an earlier session, so the own one is put
    // back.
    _tickRate = _ownTickRate;
    _untilTick = 0;
    _lastObjectId = 0;
    // Cleared here and not in End, so IdOf and IsAway still answer for the last session until a
    // new one starts.
    _idsByPlayer.clear();
    _away.clear();
}

void NetworkManager::Shutdown(bool discardQueued)
{
    std::unique_ptr<IConnection> connection = End();
    if (discardQueued || !connection)
        return;
    // The connection has already left _connection, so the session is over for everybody here,
    // while Update keeps _closing until it has closed or its time is up.
    connection->Close();
    _closing = std::move(connection);
    _closingFor = 0;
}

std::unique_ptr<IConnection> NetworkManager::End()
{
    // The connection goes first: nothing that despawns can say anything any more.
    std::unique_ptr<IConnection> connection = std::move(_connection);
    // A fresh source is in place before the old one is cancelled: questions still waiting belong
    // to the old session, and those of the next one must not begin cancelled.
    std::exchange(_ended, CancelSource()).Cancel();
    _atTheDoor.clear();
    _peers.clear();
    while (!_objects.empty())
        Take(*_objects.front());
    // Reset after the objects have gone, so they can still ask for the local id while they
    // despawn.
    _localClientId = Nobody;
    return connection;
}

void NetworkManager::Update(double seconds)
{
    // What was taken out since the last Update may have been running its own code at that time, so
    // it is destroyed only now.
    _gone.clear();
    if (_closing && (_closing->HasClosed() || (_closingFor += seconds) > MostSecondsToClose))
        _closing.reset();
    // A client who sends 150 messages a second from a full allowance loses 50 a second net, and is
    // sent away after about 20 seconds.
    for (Peer& peer : _peers)
        peer.MessagesAllowed = std::min(peer.MessagesAllowed + seconds * MessagesPerSecond, MostMessagesAtOnce);
    // Handling an event may end the session, so _connection is checked before each Take.
    for (int i = 0; i < MostEventsPerUpdate && _connection; ++i) {
        const std::optional<ConnectionEvent> event = _connection->Take();
        if (!event)
            break;
        try {
            Handle(*event);
        } catch (...) { // of what ran for one message: the others are heard all the same
            LogCurrentException();
        }
    }
    AskWhoMayStay(seconds);
    Tick(seconds);
}

void NetworkManager::Tick(double seconds)
{
    if (_localClientId == Nobody)
        return;
    // At 15 ticks a second, with 0.02 left and a frame of 0.1, this gives -0.08: two ticks follow
    // and about 0.053 is left. The lower bound keeps a very long frame from causing more than
    // about a second's worth of ticks.
    _untilTick = std::max(_untilTick - seconds, -MostSecondsToCatchUp);
    // A listener may shut the session down during a tick, and then no further one may follow.
    while (_untilTick <= 0 && IsListening()) {
        _untilTick += 1.0 / _tickRate;
        OnNetworkTick.Publish();
    }
}

void NetworkManager::Handle(const ConnectionEvent& event)
{
    switch (event.What) {
    case ConnectionEvent::Kind::Opened:
        if (!_isHost)
            return; // the host's welcome comes next
        _localClientId = HostClientId;
        _idsByPlayer[event.Text] = HostClientId;
        OnClientConnected.Publish(HostClientId);
        return;
    case ConnectionEvent::Kind::Joined:
        // The player's id is passed by value, because the coroutine may still be waiting when this
        // event is gone.
        AnswerTheDoor(event.Link, event.Text).Forget();
        return;
    case ConnectionEvent::Kind::Message:
        if (!_isHost) {
            if (!HearHost(MessageReader(event.Text)))
                LoseHost("The host said what can't be.");
        } else if (Peer* peer = FindPeer(event.Link)) {
            HearClient(*peer, MessageReader(event.Text));
        }
        return;
    case ConnectionEvent::Kind::Left:
        return _isHost ? LoseClient(event.Link, event.Text)
                       : LoseHost("The host has gone, or has sent this player away" + Because(event.Text));
    case ConnectionEvent::Kind::Away:
    case ConnectionEvent::Kind::Back:
        return NoteWhetherAway(event.Link, event.What == ConnectionEvent::Kind::Away);
    case ConnectionEvent::Kind::Failed:
        Log::Warning(Format("The connection to the other players has ended: {0}", event.Text));
        // Ends the session before telling anybody, so a listener finds it over and may start
        // another one.
        End();
        OnTransportFailure.Publish();
        return;
    }
}

// ---------------------------------------------------------------- as the host

Task<> NetworkManager::AnswerTheDoor(LinkId link, std::string playerId)
{
    if (MayJoin) {
        const CancelToken ended = _ended.Token();
        _atTheDoor.insert(link);
        const Task<bool> asked = Wait(MayJoin(playerId), ended);
        const TaskStatus answer = co_await Outcome(asked);
        // LoseClient takes the link out of _atTheDoor if he leaves while waiting, so a missing
        // entry means there is nobody to admit. The token is checked first: after the session has
        // ended, the same link number in the set could belong to the next one.
        if (ended.IsCancelled() || _atTheDoor.erase(link) == 0)
            co_return;
        // At the door a question that fails counts as a no, unlike in AskWhetherHeMayStay.
        if (answer != TaskStatus::Completed || !asked.Value()) {
            Log::Warning("Somebody who may not join was sent away.");
            _connection->Drop(link);
            co_return;
        }
    }
    Admit(link, playerId);
}

std::optional<ClientId> NetworkManager::IdOf(const std::string& playerId) const
{
    const auto known = _idsByPlayer.find(playerId);
    return known == _idsByPlayer.end() ? std::nullopt : std::optional(known->second);
}

void NetworkManager::LoseClient(LinkId link, const std::string& why)
{
    const Peer* peer = FindPeer(link);
    // Without a peer he was still at the door, or is gone already. Nobody was told of him, so no
    // event follows.
    if (!peer) {
        _atTheDoor.erase(link);
        return;
    }
    Log::Information(Format("Client {0} has gone{1}", peer->Id, Because(why)));
    Remove(peer->Id);
}

void NetworkManager::NoteWhetherAway(LinkId link, bool isAway)
{
    const Peer* peer = FindPeer(link);
    if (_isHost && !peer)
        return;
    // A client has no peers, so for it the one who is away or back is the host.
    const ClientId client = peer ? peer->Id : HostClientId;
    if (isAway)
        _away.insert(client);
    else
        _away.erase(client);
    if (!_isHost)
        return;
    (isAway ? OnClientAway : OnClientBack).Publish(client);
    // Asked right away instead of at the next round of questions, as his place may have been lost
    // meanwhile.
    if (!isAway)
        AskWhetherHeMayStay(client).Forget();
}

void NetworkManager::AskWhoMayStay(double seconds)
{
    if ((_untilQuestion -= seconds) > 0)
        return;
    _untilQuestion = SecondsBetweenQuestions;
    // Goes through a copy, because an answer that is there at once may disconnect a client and
    // change _peers inside the loop.
    for (const Peer& peer : std::vector(_peers))
        AskWhetherHeMayStay(peer.Id).Forget();
}

// Who is away may have lost his place, and who is there may have left it. He stays when nobody can tell.
Task<> NetworkManager::AskWhetherHeMayStay(ClientId client)
{
    const auto player = std::ranges::find(_idsByPlayer, client, &std::pair<const std::string, ClientId>::second);
    if (!MayJoin || player == _idsByPlayer.end())
        co_return;
    const Task<bool> asked = Wait(MayJoin(player->first), _ended.Token());
    // Neither player nor anything else in the map is used after the wait, since it may have been
    // cleared by then. If he has left in the meantime, Disconnect finds no peer and does nothing.
    if (co_await Outcome(asked) == TaskStatus::Completed && !asked.Value())
        Disconnect(client, IsAway(client) ? "he was away, and has lost his place" : "he has no place here any more");
}

void NetworkManager::Admit(LinkId link, const std::string& playerId)
{
    // The size is taken before the new entry goes in: with only the host known, the first client
    // gets 1 and the next one 2. Entries stay for the whole session, so a returning player gets
    // his old id.
    const auto [known, isNew] = _idsByPlayer.try_emplace(playerId, _idsByPlayer.size());
    const ClientId client = known->second;
    if (client == HostClientId) {
        Log::Warning("The host's own player can't join him.");
        _connection->Drop(link);
        return;
    }
    Disconnect(client, "he has come back on another connection");
    // Disconnecting his former connection runs listeners, which may have ended the session.
    if (!IsListening())
        return;
    _away.erase(client);
    _peers.push_back({link, client, MostMessagesAtOnce});
    // The Welcome must be first, as a client treats anything before it as an error and leaves.
    _connection->Send(link, SessionMessage(MessageKind::Welcome, SessionVersion, client, _tickRate));
    for (const auto& object : _objects)
        for (std::string& message : SpawnMessages(*object))
            _connection->Send(link, std::move(message));
    // Published after the present objects were sent. If a listener spawned one earlier, it would
    // be in the list as well and reach this client twice, and he would refuse the second Spawn and
    // end his session.
    OnClientConnected.Publish(client);
}

void NetworkManager::Disconnect(ClientId client, std::string_view why)
{
    const auto peer = std::ranges::find(_peers, client, &Peer::Id);
    if (peer == _peers.end())
        return;
    Log::Warning(Format("Client {0} is disconnected: {1}", client, why));
    _connection->Drop(peer->Link);
    Remove(client);
}

void NetworkManager::Remove(ClientId client)
{
    // The peer goes first, so the Despawn messages that follow are not sent to him.
    std::erase_if(_peers, [client](const Peer& peer) { return peer.Id == client; });
    const auto isHis = [client](const auto& object) { return object->Owner() == client; };
    // Despawn takes the object out of _objects and runs code that may change it further, so each
    // round searches from the beginning.
    for (auto object = std::ranges::find_if(_objects, isHis); object != _objects.end();
         object = std::ranges::find_if(_objects, isHis))
        Despawn(**object);
    OnClientDisconnected.Publish(client);
}

void NetworkManager::HearClient(Peer& peer, MessageReader message)
{
    // Copied, because peer may refer to a removed entry once Receive has run.
    const ClientId client = peer.Id;
    if (--peer.MessagesAllowed < 0) {
        Disconnect(client, "he sends too much");
        return;
    }
    MessageKind kind{};
    std::uint32_t id = 0;
    // An id above the last one given out can't be honest and is refused. A lower one that isn't
    // found belonged to a despawned object; the message is dropped without counting against him.
    bool fits = message(kind, id) && kind == MessageKind::Member && id <= _lastObjectId;
    if (NetworkObject* object = fits ? Find(id) : nullptr) // it may have despawned while he wrote
        fits = object->Receive(client, message);
    if (fits)
        return;
    const auto found = std::ranges::find(_peers, client, &Peer::Id); // what ran may have ended his connection
    if (found == _peers.end())
        return;
    if (++found->Refused == 1)
        Log::Warning(Format("A message of client {0} was refused.", client));
    // The first 19 refused messages are merely ignored, and the 20th ends his place. The count
    // never goes down while he is connected.
    if (found->Refused >= MostRefused)
        Disconnect(client, "too many of his messages were refused");
}

// The pointer holds only until _peers changes, so it must not be kept across a call that may add
// or remove a client.
NetworkManager::Peer* NetworkManager::FindPeer(LinkId link)
{
    const auto found = std::ranges::find(_peers, link, &Peer::Link);
    return found == _peers.end() ? nullptr : &*found;
}

NetworkObject* NetworkManager::SpawnAsPlayerObject(std::string_view templateName, ClientId owner)
{
    // The new id is used up only if the object could be built.
    NetworkObject* object = IsHost() ? Build(templateName, _lastObjectId + 1, owner) : nullptr;
    if (!object)
        return nullptr;
    ++_lastObjectId;
    // The clients get the object before it spawns here, so whatever its members say while spawning
    // finds it there.
    for (const std::string& message : SpawnMessages(*object))
        SendToClients(message);
    object->Spawn();
    return object;
}

void NetworkManager::Despawn(NetworkObject& object)
{
    if (!IsHost())
        return;
    SendToClients(SessionMessage(MessageKind::Despawn, object.Id()));
    Take(object);
}

std::vector<std::string> NetworkManager::SpawnMessages(const NetworkObject& object) const
{
    std::vector<std::string> messages{
        SessionMessage(MessageKind::Spawn, object.Id(), object._templateName, object.Owner())};
    std::ranges::move(object.State(), std::back_inserter(messages));
    messages.push_back(SessionMessage(MessageKind::Ready, object.Id()));
    return messages;
}

// ---------------------------------------------------------------- as a client

bool NetworkManager::HearHost(MessageReader message)
{
    MessageKind kind{};
    if (!message(kind))
        return false;
    if (kind == MessageKind::Welcome)
        return HearWelcome(message);
    if (_localClientId == Nobody)
        return false;
    if (kind == MessageKind::Spawn)
        return HearSpawn(message);

    std::uint32_t id = 0;
    NetworkObject* object = message(id) ? Find(id) : nullptr;
    // Stricter than HearClient: the host's messages come in order, so an id that is not known
    // here, even a despawned one, ends the session.
    if (!object)
        return false;
    // Accepted before Ready too, since the values of a new object arrive this way.
    if (kind == MessageKind::Member)
        return object->Receive(HostClientId, message);
    if (!message.HasEnded())
        return false;
    if (kind == MessageKind::Ready && !object->IsSpawned())
        object->Spawn();
    else if (kind == MessageKind::Despawn)
        Take(*object);
    else
        return false;
    return true;
}

bool NetworkManager::HearWelcome(MessageReader& message)
{
    std::uint8_t version = 0;
    ClientId client = 0;
    unsigned tickRate = 0;
    message(version, client, tickRate);
    // A second Welcome is refused because the id is already set. A rate of 0 would make the step
    // between ticks infinite, and Nobody as an id would look like no Welcome at all.
    if (!message.HasEnded() || version != SessionVersion || _localClientId != Nobody || client == HostClientId ||
        client == Nobody || tickRate == 0 || tickRate > MostTicksPerSecond)
        return false;
    _localClientId = client;
    _tickRate = tickRate;
    OnClientConnected.Publish(client);
    return true;
}

bool NetworkManager::HearSpawn(MessageReader& message)
{
    std::uint32_t id = 0;
    std::string templateName;
    ClientId owner = 0;
    message(id, templateName, owner);
    // The object is only built here and spawns at its Ready. An unknown template or a full list
    // returns false too, which makes this client leave the session.
    return message.HasEnded() && !Find(id) && Build(templateName, id, owner);
}

void NetworkManager::LoseHost(std::string_view why)
{
    // Read before End resets it. A client who was never welcomed was not announced as connected,
    // so he isn't reported as disconnected either.
    const ClientId client = _localClientId;
    Log::Warning(why);
    End();
    if (client != Nobody)
        OnClientDisconnected.Publish(client);
}

// ---------------------------------------------------------------- objects

NetworkObject* NetworkManager::Build(std::string_view templateName, std::uint32_t id, ClientId owner)
{
    const auto known = _templates.find(templateName);
    if (known == _templates.end() || _objects.size() >= MostObjects) {
        Log::Error(Format("No network object '{0}' can be made.", templateName));
        return nullptr;
    }
    auto object = std::make_unique<NetworkObject>(*this, id, owner);
    object->_templateName = known->first;
    known->second.Build(*object);
    _objects.push_back(std::move(object));
    return _objects.back().get();
}

NetworkObject* NetworkManager::Find(std::uint32_t id) const
{
    const auto found = std::ranges::find(_objects, id, [](const auto& object) { return object->Id(); });
    return found == _objects.end() ? nullptr : found->get();
}

void NetworkManager::Take(NetworkObject& object)
{
    const auto found = std::ranges::find(_objects, &object, [](const auto& each) { return each.get(); });
    // Taking the same object out twice does nothing, for instance when its own despawning asks for
    // it again.
    if (found == _objects.end())
        return;
    // Ownership moves to _gone before Despawn runs, so the object outlives this call even if one
    // of its own methods caused it. By then Find no longer returns it.
    _gone.push_back(std::move(*found));
    _objects.erase(found);
    object.Despawn();
}

void NetworkManager::SendToHost(std::string message)
{
    if (_connection)
        _connection->Send(0, std::move(message));
}

void NetworkManager::SendToClients(const std::string& message, ClientId except)
{
    // No peer has the host's id, since Admit turns it away, so the default for except leaves
    // nobody out. End empties _peers before objects despawn, so they send nothing over a
    // connection that is gone.
    for (const Peer& peer : _peers)
        if (peer.Id != except)
            _connection->Send(peer.Link, message);
}
