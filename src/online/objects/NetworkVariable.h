#pragma once
#include "online/objects/NetworkMember.h"
#include "reactive/Event.h"

enum class WrittenBy { Host, Owner };

// A value that every device holds and one of them writes.
template <class T>
class NetworkVariable final : public NetworkMember
{
public:
    explicit NetworkVariable(NetworkBehaviour& behaviour, WrittenBy writer = WrittenBy::Host, T first = {})
        : NetworkMember(behaviour), _writer(writer), _value(std::move(first))
    {
    }

    const T& Value() const { return _value; }
    // False, and a line in the log, for who has no right to write it. Before its object is spawned, anybody may.
    bool Set(T value)
    {
        if (value == _value)
            return true;
        if (Where() != Place::Nowhere) {
            if (_writer == WrittenBy::Owner ? !IsOwnedHere() : Where() != Place::Host)
                return Refuse("this device has no right to write it");
            const std::string message = Pack(value);
            if (!Fits(message))
                return false;
            Where() == Place::Host ? SendToClients(message) : SendToHost(message);
        }
        Change(std::move(value));
        return true;
    }

    Event<T, T> OnValueChanged; // the old one, the new one; on every device, the writer's too

private:
    bool Receive(ClientId sender, MessageReader& message) override
    {
        if (Where() == Place::Host && !(_writer == WrittenBy::Owner && IsOwnedBy(sender)))
            return false;
        T value{};
        message(value);
        if (!message.HasEnded())
            return false;
        if (value == _value)
            return true;
        if (Where() == Place::Host)
            SendToClients(Pack(value), sender);
        Change(std::move(value));
        return true;
    }
    std::vector<std::string> State() const override { return {Pack(_value)}; }

    static std::string Pack(const T& value)
    {
        MessageWriter message;
        message(value);
        return message.Take();
    }
    void Change(T value)
    {
        T old = std::exchange(_value, std::move(value));
        OnValueChanged.Publish(std::move(old), _value);
    }

    WrittenBy _writer;
    T _value;
};
