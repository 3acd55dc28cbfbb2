#pragma once
#include "online/connection/IConnection.h"
#include "online/messages/Serializer.h"

constexpr std::size_t RelayFrameHead = 5;

constexpr std::size_t MessageNumberHead = 4; // of what lasting connections say

// What goes between a device and the relay: an event with the link that it is about. The host says `Left` to have a
// client sent away. Who says it of link 0 leaves himself: else his place is kept for him.
inline std::string PackRelayFrame(const ConnectionEvent& event)
{
    MessageWriter head;
    head(static_cast<std::uint8_t>(event.What), event.Link);
    return head.Take() + event.Text;
}

inline std::optional<ConnectionEvent> ReadRelayFrame(std::string_view frame)
{
    std::uint8_t kind = 0;
    LinkId link = 0;
    MessageReader reader(frame);
    if (!reader(kind, link) || kind > static_cast<std::uint8_t>(ConnectionEvent::Kind::Back))
        return {};
    return ConnectionEvent{static_cast<ConnectionEvent::Kind>(kind), link, std::string(reader.Rest())};
}
