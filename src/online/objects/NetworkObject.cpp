#include "online/objects/NetworkObject.h"

#include "online/objects/NetworkBehaviour.h"
#include "online/session/SessionMessage.h"

NetworkObject::NetworkObject(NetworkManager& session, std::uint32_t id, ClientId owner)
    : _session(session), _id(id), _owner(owner)
{
}
NetworkObject::~NetworkObject() = default;

void NetworkObject::Adopt(std::unique_ptr<NetworkBehaviour> part)
{
    part->_object = this;
    part->_index = static_cast<std::uint8_t>(_parts.size());
    _parts.push_back(std::move(part));
}

void NetworkObject::Spawn()
{
    _isSpawned = true;
    for (std::size_t i = 0; i < _parts.size() && _isSpawned; ++i)
        _parts[i]->OnNetworkSpawn();
}

void NetworkObject::Despawn()
{
    if (!_isSpawned)
        return;
    for (const auto& part : _parts)
        part->OnNetworkDespawn();
    _isSpawned = false;
}

bool NetworkObject::Receive(ClientId sender, MessageReader& message)
{
    std::uint8_t part = 0;
    std::uint8_t member = 0;
    if (!message(part, member) || part >= _parts.size() || member >= _parts[part]->_members.size())
        return false;
    return _parts[part]->_members[member]->Receive(sender, message);
}

std::vector<std::string> NetworkObject::State() const
{
    std::vector<std::string> messages;
    for (const auto& part : _parts)
        for (const NetworkMember* member : part->_members)
            for (const std::string& state : member->State())
                messages.push_back(MemberMessage(_id, part->_index, member->_index, state));
    return messages;
}
