#pragma once
#include "online/objects/NetworkMember.h"

#include <functional>
#include <memory>

class NetworkManager;

// Something that exists on every device of a session, with one owner. The host spawns it from a template, which adds
// its parts: the same ones in the same order on every device.
class NetworkObject final
{
public:
    NetworkObject(NetworkManager& session, std::uint32_t id, ClientId owner);
    ~NetworkObject();

    template <class Part, class... Arguments>
    Part& Add(Arguments&&... arguments)
    {
        auto part = std::make_unique<Part>(std::forward<Arguments>(arguments)...);
        Part& added = *part;
        Adopt(std::move(part));
        return added;
    }
    template <class Part>
    Part* Get() const // or null
    {
        for (const auto& part : _parts)
            if (auto* found = dynamic_cast<Part*>(part.get()))
                return found;
        return nullptr;
    }

    NetworkManager& Session() const { return _session; }
    std::uint32_t Id() const { return _id; }
    ClientId Owner() const { return _owner; }
    bool IsSpawned() const { return _isSpawned; }

private:
    friend NetworkManager;
    friend NetworkMember;

    void Adopt(std::unique_ptr<NetworkBehaviour> part);
    void Spawn();
    void Despawn();
    bool Receive(ClientId sender, MessageReader& message); // for one of its members
    std::vector<std::string> State() const;                // messages for those members, for a device that joins late

    NetworkManager& _session;
    std::uint32_t _id;
    ClientId _owner;
    std::string _templateName;
    bool _isSpawned = false;
    std::vector<std::unique_ptr<NetworkBehaviour>> _parts;
};

struct NetworkTemplate {
    std::string Name;
    std::function<void(NetworkObject&)> Build;
};
