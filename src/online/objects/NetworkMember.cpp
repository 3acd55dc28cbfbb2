#include "online/objects/NetworkMember.h"

#include "base/Log.h"
#include "base/TypeName.h"
#include "online/objects/NetworkBehaviour.h"
#include "online/session/SessionMessage.h"

NetworkMember::NetworkMember(NetworkBehaviour& behaviour)
    : _behaviour(behaviour), _index(static_cast<std::uint8_t>(behaviour._members.size()))
{
    behaviour._members.push_back(this);
}

NetworkMember::Place NetworkMember::Where() const
{
    if (!_behaviour.IsSpawned() || !_behaviour.Object().Session().IsListening())
        return Place::Nowhere;
    return _behaviour.IsHost() ? Place::Host : Place::Client;
}

bool NetworkMember::IsOwnedBy(ClientId client) const
{
    return _behaviour.OwnerClientId() == client;
}

bool NetworkMember::IsOwnedHere() const
{
    return _behaviour.IsOwner();
}

bool NetworkMember::Refuse(std::string_view what) const
{
    Log::Error(Format("{0}, member {1}: {2}", ShortTypeName(typeid(_behaviour)), _index, what));
    return false;
}

bool NetworkMember::Fits(const std::string& message) const
{
    return message.size() + MemberMessageHead <= MostMessageBytes || Refuse("this is too long to be sent");
}

void NetworkMember::SendToHost(const std::string& message) const
{
    const NetworkObject& object = _behaviour.Object();
    object.Session().SendToHost(MemberMessage(object.Id(), _behaviour._index, _index, message));
}

void NetworkMember::SendToClients(const std::string& message, ClientId except) const
{
    const NetworkObject& object = _behaviour.Object();
    object.Session().SendToClients(MemberMessage(object.Id(), _behaviour._index, _index, message), except);
}
