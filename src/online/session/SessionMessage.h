#pragma once
#include "online/objects/NetworkMember.h"

// What host and clients say to each other. Each message begins with its kind; its length is known from the connection.
constexpr std::size_t MostMessageBytes = 64 * 1024;
constexpr std::size_t MemberMessageHead = 7;
constexpr std::uint8_t SessionVersion = 4; // of these messages

enum class MessageKind : std::uint8_t {
    Welcome, // host to client, first of all: version, the client's id, ticks per second
    Spawn,   // host to clients: an object's id, its template, its owner. Messages with its members' values follow,
    Ready,   // then this one: the object is complete
    Despawn, // host to clients: an object's id
    Member,  // both ways: object, part, member, and what the member has to say
};

template <class... Values>
std::string SessionMessage(MessageKind kind, const Values&... values)
{
    MessageWriter message;
    message(kind, values...);
    return message.Take();
}

inline std::string MemberMessage(std::uint32_t object, std::uint8_t part, std::uint8_t member, const std::string& text)
{
    return SessionMessage(MessageKind::Member, object, part, member) + text;
}
