#pragma once
#include "base/Fields.h"

#include <cstdint>
#include <variant>

enum class MPPlayerState : std::uint8_t {
    LobbyChoosingLoadout,
    LobbyReady,
    ArenaAwaitingPreGameHandshake,
    ArenaPlaying,
    ArenaGameOver,
    PlayerLeft,
};

// What the players of a match tell each other beside their orders.
struct ControlEvent_Base {
    std::int32_t NetworkPlayerNumber = 0; // the sender's
    using Fields = FieldsOf<&ControlEvent_Base::NetworkPlayerNumber>;
};
struct ControlEvent_PlayerState : ControlEvent_Base {
    static constexpr const char* EventName = "player_state";
    static constexpr const char* LogName = "PlayerState";
    MPPlayerState CurrentState{};
    using Fields = FieldsAfter<ControlEvent_Base, &ControlEvent_PlayerState::CurrentState>;
};
struct ControlEvent_StartMatch : ControlEvent_Base {
    static constexpr const char* EventName = "start_match";
    static constexpr const char* LogName = "StartMatch";
    using Fields = FieldsAfter<ControlEvent_Base>;
};
using ControlEvent = std::variant<ControlEvent_StartMatch, ControlEvent_PlayerState>;
