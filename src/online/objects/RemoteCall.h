#pragma once
#include "online/objects/NetworkMember.h"

#include <functional>
#include <tuple>

enum class CalledBy { Owner, Everybody };

// A function that runs at the host, whoever calls it; the host's own call runs before it returns. The function gets the
// caller's id first, which the host knows for certain, then what the caller sent.
template <class... Arguments>
class ServerRpc final : public NetworkMember
{
public:
    using Function = std::function<void(ClientId sender, const Arguments&...)>;
    ServerRpc(NetworkBehaviour& behaviour, CalledBy caller, Function function)
        : NetworkMember(behaviour), _caller(caller), _function(std::move(function))
    {
    }

    void operator()(const Arguments&... arguments) const
    {
        if (Where() == Place::Nowhere)
            return;
        if (_caller == CalledBy::Owner && !IsOwnedHere()) {
            Refuse("only the owner may call it");
            return;
        }
        if (Where() == Place::Host) {
            _function(HostClientId, arguments...);
            return;
        }
        MessageWriter message;
        message(arguments...);
        if (Fits(message.Bytes()))
            SendToHost(message.Bytes());
    }

private:
    bool Receive(ClientId sender, MessageReader& message) override
    {
        if (Where() != Place::Host)
            return false;
        if (_caller == CalledBy::Owner && !IsOwnedBy(sender))
            return false;
        std::tuple<Arguments...> arguments;
        std::apply([&](auto&... values) { message(values...); }, arguments);
        if (!message.HasEnded())
            return false;
        std::apply([&](const auto&... values) { _function(sender, values...); }, arguments);
        return true;
    }

    CalledBy _caller;
    Function _function;
};

// A function that the host runs on every device, its own included.
template <class... Arguments>
class ClientRpc final : public NetworkMember
{
public:
    using Function = std::function<void(const Arguments&...)>;
    ClientRpc(NetworkBehaviour& behaviour, Function function) : NetworkMember(behaviour), _function(std::move(function))
    {
    }

    void operator()(const Arguments&... arguments) const
    {
        if (Where() == Place::Nowhere)
            return;
        if (Where() == Place::Client) {
            Refuse("only the host may call it");
            return;
        }
        MessageWriter message;
        message(arguments...);
        if (!Fits(message.Bytes()))
            return;
        SendToClients(message.Bytes());
        _function(arguments...);
    }

private:
    bool Receive(ClientId, MessageReader& message) override
    {
        if (Where() != Place::Client) // nor before its object is complete
            return false;
        std::tuple<Arguments...> arguments;
        std::apply([&](auto&... values) { message(values...); }, arguments);
        if (!message.HasEnded())
            return false;
        std::apply(_function, arguments);
        return true;
    }

    Function _function;
};
