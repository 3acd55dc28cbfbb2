#pragma once
#include "online/objects/NetworkMember.h"
#include "reactive/ReactiveList.h"

// A list that the host writes and every device holds, in the same order. Its streams tell each entry that comes or
// goes.
template <class T>
class NetworkList final : public NetworkMember
{
public:
    static constexpr std::size_t MostEntries = 100'000; // many hours of orders
    using NetworkMember::NetworkMember;

    const std::vector<T>& Items() const { return _list.Items(); }
    std::size_t Count() const { return _list.Count(); }
    Observable<ListChange<T>> Added() const { return _list.Added(); }
    Observable<ListChange<T>> Removed() const { return _list.Removed(); }

    bool Add(T entry)
    {
        const std::string message = Pack(entry);
        if (!CanWrite() || !Fits(message) || (IsFull() && Refuse("the list is full")))
            return false;
        SendToClients(message);
        _list.Add(std::move(entry));
        return true;
    }
    bool Clear()
    {
        if (!CanWrite())
            return false;
        if (Count() > 0) {
            SendToClients(Pack({}));
            _list.Clear();
        }
        return true;
    }

private:
    bool IsFull() const { return Count() >= MostEntries; }
    bool CanWrite() const { return Where() != Place::Client || Refuse("only the host writes this list"); }

    bool Receive(ClientId, MessageReader& message) override
    {
        if (Where() == Place::Host)
            return false;
        std::optional<T> entry;
        message(entry);
        if (!message.HasEnded() || (entry && IsFull()))
            return false;
        if (entry)
            _list.Add(std::move(*entry));
        else
            _list.Clear();
        return true;
    }
    std::vector<std::string> State() const override
    {
        std::vector<std::string> entries;
        for (const T& entry : Items())
            entries.push_back(Pack(entry));
        return entries;
    }
    static std::string Pack(const std::optional<T>& entry) // none: clear the list
    {
        MessageWriter message;
        message(entry);
        return message.Take();
    }

    ReactiveList<T> _list;
};
