#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A client as the host's connection numbers it. A client knows only the host, as 0. Numbers are not used again.
using LinkId = std::uint32_t;

struct ConnectionEvent {
    enum class Kind {
        Opened,  // this device is connected; with its player's id
        Joined,  // at the host: a client is there, with its player's id
        Message, // from that link
        Left,    // the client, or the host, has gone; the reason for the log may be known
        Failed,  // this device has lost its connection, with the reason for the log
        Away,    // the link's other end has lost its connection; its place is kept
        Back,
    };
    Kind What;
    LinkId Link = 0;
    std::string Text = {};
};

// What a session talks over, between a host and each of its clients. Messages arrive whole, once and in order, or the
// link ends. Destroying it drops what has not been sent.
class IConnection
{
public:
    virtual ~IConnection() = default;

    virtual void Send(LinkId to, std::string message) = 0;
    virtual void Drop(LinkId link) = 0;                // at the host: ends the link to that client
    virtual std::optional<ConnectionEvent> Take() = 0; // the next thing that has happened
    virtual void Close() = 0;                          // when all that was sent has left
    virtual bool HasClosed() const = 0;
    virtual bool IsCutOff() const { return false; } // and opens itself again
};
