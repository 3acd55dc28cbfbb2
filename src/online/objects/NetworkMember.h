#pragma once
#include "online/messages/Serializer.h"

class NetworkBehaviour;
class NetworkObject;

// 0 is the host. A player who comes back to a session gets his number again; nobody else ever does.
using ClientId = std::uint64_t;
constexpr ClientId HostClientId = 0;

// What of a behaviour travels: a variable, a list, a call. Its behaviour declares it as a member. The order of these
// members is part of what devices say to each other.
class NetworkMember
{
public:
    explicit NetworkMember(NetworkBehaviour& behaviour);
    NetworkMember(const NetworkMember&) = delete;
    NetworkMember& operator=(const NetworkMember&) = delete;
    virtual ~NetworkMember() = default;

protected:
    friend NetworkObject;

    // A message from another device, which has been checked by nobody yet. False refuses it and changes nothing.
    virtual bool Receive(ClientId sender, MessageReader& message) = 0;
    // For a device that joins late: the messages that bring it to the present state.
    virtual std::vector<std::string> State() const { return {}; }

    enum class Place { Nowhere, Host, Client }; // nowhere: its object is not spawned, or no session runs
    Place Where() const;
    bool IsOwnedBy(ClientId client) const;
    bool IsOwnedHere() const;
    bool Refuse(std::string_view what) const; // logs it; false
    bool Fits(const std::string& message) const;

    void SendToHost(const std::string& message) const;
    void SendToClients(const std::string& message, ClientId except = HostClientId) const;

private:
    NetworkBehaviour& _behaviour;
    std::uint8_t _index;
};
