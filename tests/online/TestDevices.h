/*
 * Gives the session tests a device whose happenings can be compared as lines of text. When a
 * client connects, the Device notes it and asks its session to spawn a sign for him; the template
 * ties each new PlayerSign to the Device it stands on. The sign then enters and leaves that
 * Device's Signs and Diary by itself as it spawns and despawns.
 */
#pragma once
#include "online/connection/VirtualNetwork.h"
#include "online/messages/FixedText.h"
#include "online/objects/NetworkBehaviour.h"
#include "online/objects/NetworkList.h"
#include "online/objects/NetworkVariable.h"
#include "online/objects/RemoteCall.h"

// Signs and devices refer to each other, so the sign's spawn methods are defined further down,
// where Device is complete.
struct Device;

// What a player shows the others, with one member of each kind.
class PlayerSign final : public NetworkBehaviour
{
public:
    explicit PlayerSign(Device& home) : _home(home) {}

    NetworkVariable<FixedText<32>> Name{*this, WrittenBy::Owner};
    NetworkVariable<std::int32_t> Seed{*this};
    NetworkList<std::string> Orders{*this};
    // Runs at the host, who puts the caller's number in front: "build" from client 1 becomes
    // "1:build", whoever's sign it was called on.
    ServerRpc<std::string> RecordOrderServerRpc{
        *this, CalledBy::Everybody,
        [this](ClientId sender, const std::string& order) { Orders.Add(std::to_string(sender) + ":" + order); }};
    // A client may not write Seed himself, so its owner asks the host to do it.
    ServerRpc<std::int32_t> SetSeedServerRpc{*this, CalledBy::Owner,
                                             [this](ClientId, std::int32_t seed) { Seed.Set(seed); }};
    ClientRpc<std::optional<std::string>> ShoutClientRpc{
        *this, [this](const std::optional<std::string>& text) { Heard.push_back(text.value_or("(nothing)")); }};

    void OnNetworkSpawn() override;
    void OnNetworkDespawn() override;

    std::vector<std::string> Heard;

private:
    // Must outlive the sign, which still writes to it when it despawns.
    Device& _home;
};

// One device: its session, the signs that stand there, and what has happened.
struct Device {
    // Signs and Diary stand before Session, so they are destroyed after it and are still there for
    // a sign that goes with the session.
    std::vector<PlayerSign*> Signs;
    std::vector<std::string> Diary; // "+1*": the own sign of client 1 spawned
    NetworkManager Session;

    explicit Device(unsigned ticksPerSecond = 15) : Session(ticksPerSecond)
    {
        Session.AddTemplate({"Sign", [this](NetworkObject& object) { object.Add<PlayerSign>(*this); }});
        // The line is written before the spawn, so "connected 1" stands ahead of "+1".
        Session.OnClientConnected.Subscribe([this](ClientId client) {
            Diary.push_back("connected " + std::to_string(client));
            Session.SpawnAsPlayerObject("Sign", client); // does nothing at a client
        });
        Session.OnClientDisconnected.Subscribe(
            [this](ClientId client) { Diary.push_back("disconnected " + std::to_string(client)); });
        Session.OnTransportFailure.Subscribe([this] { Diary.push_back("failure"); });
    }

    // Null as long as no sign of this owner stands here, before it spawns as well as after it is
    // gone.
    PlayerSign* SignOf(ClientId owner) const
    {
        for (PlayerSign* sign : Signs)
            if (sign->OwnerClientId() == owner)
                return sign;
        return nullptr;
    }
    PlayerSign* OwnSign() const { return SignOf(Session.LocalClientId()); }
    std::vector<std::string> TakeDiary() { return std::exchange(Diary, {}); }
};

inline void PlayerSign::OnNetworkSpawn()
{
    _home.Signs.push_back(this);
    _home.Diary.push_back("+" + std::to_string(OwnerClientId()) + (IsOwner() ? "*" : ""));
}
inline void PlayerSign::OnNetworkDespawn()
{
    // Taken out by address before the object goes, so that SignOf does not meet a dead pointer.
    std::erase(_home.Signs, this);
    _home.Diary.push_back("-" + std::to_string(OwnerClientId()));
}

using Lines = std::vector<std::string>;
