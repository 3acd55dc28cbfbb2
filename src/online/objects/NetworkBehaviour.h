#pragma once
#include "online/session/NetworkManager.h"

// A part of a network object. It declares what of it travels as members:
//
//     class PlayerSign final : public NetworkBehaviour {
//     public:
//         NetworkVariable<FixedText<32>> Name{*this, WrittenBy::Owner};
//         NetworkVariable<bool> IsReady{*this}; // written by the host
//         ServerRpc<bool> FlagAsReadyServerRpc{*this, CalledBy::Owner,
//                                              [this](ClientId, bool ready) { IsReady.Set(ready); }};
//     };
class NetworkBehaviour
{
public:
    NetworkBehaviour() = default;
    NetworkBehaviour(const NetworkBehaviour&) = delete;
    NetworkBehaviour& operator=(const NetworkBehaviour&) = delete;
    virtual ~NetworkBehaviour() = default;

    // On every device, when all parts of the object are there and hold the host's values; and before they go.
    virtual void OnNetworkSpawn() {}
    virtual void OnNetworkDespawn() {}

    NetworkObject& Object() const { return *_object; }
    bool IsSpawned() const { return _object && _object->IsSpawned(); }
    bool IsHost() const { return IsSpawned() && _object->Session().IsHost(); }
    bool IsOwner() const { return IsSpawned() && _object->Owner() == _object->Session().LocalClientId(); }
    bool IsOwnedByServer() const { return _object && _object->Owner() == HostClientId; }
    ClientId OwnerClientId() const { return _object ? _object->Owner() : HostClientId; }

private:
    friend NetworkMember;
    friend NetworkObject;

    NetworkObject* _object = nullptr;
    std::uint8_t _index = 0;
    std::vector<NetworkMember*> _members;
};
