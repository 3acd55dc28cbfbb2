#pragma once
#include "base/Fixed.h"
#include "sim/kinds/Targeting.h"

#include <optional>
#include <variant>

namespace QvSim
{

// Lifts slugs near a place into the player's pen.
struct AA_DespawnDI {
    Targeting Targets;
    Fixed Radius;
    std::optional<int> MaxAgents;

    explicit AA_DespawnDI(const Data::AA_DespawnData& data);
};

// Sends all slugs of the pen out from a place.
struct AA_RemoteSpawnDI {
    static constexpr Fixed Radius = 3; // only for the player's eyes
    std::optional<int> MaxAgents;      // a limit that no rule asks for

    AA_RemoteSpawnDI() = default;
    explicit AA_RemoteSpawnDI(const Data::AA_RemoteSpawnData& data);
};

using AbilityAction = std::variant<std::monostate, AA_DespawnDI, AA_RemoteSpawnDI>;

} // namespace QvSim
