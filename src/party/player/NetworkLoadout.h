#pragma once
#include "items/loadouts/MsgData_PlayerLoadout.h"
#include "online/messages/Serializer.h"

// A player's loadout as it travels between devices. Its bytes are fixed: texts go as UTF-16, and the lengths of lists
// stand before all of their items.
struct Network_PlayerLoadout {
    MsgData_PlayerLoadout Value;

    void NetworkSerialize(MessageWriter& writer);
    void NetworkSerialize(MessageReader& reader); // refuses one that is too large, or has what no item has
    bool operator==(const Network_PlayerLoadout& other) const;
};

struct Network_RecordedPlayerLoadout {
    std::int32_t NetworkPlayerNumber = 0;
    Network_PlayerLoadout PlayerLoadout;

    void NetworkSerialize(auto& serializer) { serializer(NetworkPlayerNumber, PlayerLoadout); }
    bool operator==(const Network_RecordedPlayerLoadout&) const = default;
};
