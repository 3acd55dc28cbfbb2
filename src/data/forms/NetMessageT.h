#pragma once
#include "data/forms/CommandDataT.h"
#include "data/forms/MPPlayerLoadoutDataT.h"

// What devices in a match tell each other, as records.
namespace Data
{
struct MPArenaSetupDataT {
    using Table = MPArenaSetupData;
    std::string MapId;
    std::string EnvId;
    static auto Fields(auto& form) { return std::tie(form.MapId, form.EnvId); }
};

struct ControlMessageStartMatchT {
    using Table = ControlMessageStartMatch;
    MPPlayerLoadoutDataT Loadout;
    std::optional<MPArenaSetupDataT> ArenaSetup;
    static auto Fields(auto& form) { return std::tie(form.Loadout, form.ArenaSetup); }
};

struct ControlMessagePlayerStateT {
    using Table = ControlMessagePlayerState;
    MPPlayerState CurrentState{};
    static auto Fields(auto& form) { return std::tie(form.CurrentState); }
};

struct NetMsgControlT {
    using Table = NetMsgControl;
    OneOf<ControlMessageContentUnion, ControlMessageStartMatchT, ControlMessagePlayerStateT> Content;
    static auto Fields(auto& form) { return std::tie(form.Content); }
};

// All orders of one player for one frame.
struct NetMsgCommandT {
    using Table = NetMsgCommand;
    std::int32_t PlayerNumber = 0;
    std::vector<CommandContentDataUnion> Commands;
    std::int64_t ScheduledTick = 0;
    static auto Fields(auto& form) { return std::tie(form.PlayerNumber, form.Commands, form.ScheduledTick); }
};

struct NetMessageT {
    using Table = NetMessage;
    OneOf<NetMessageUnion, NetMsgControlT, NetMsgCommandT> Content;
    static auto Fields(auto& form) { return std::tie(form.Content); }
};
} // namespace Data
