#pragma once
#include <cstdint>

namespace QvSim
{

// Names an entity of a battle for ever: once the entity has been recycled, its reference resolves to nothing.
// Commands, events, views and entities among each other hold these, never pointers that outlive a frame.
struct EntityRef {
    std::uint64_t GlobalId = 0; // instance, generation and type, 16 bits each from the lowest

    constexpr EntityRef() = default;
    constexpr explicit EntityRef(std::uint64_t globalId) : GlobalId(globalId) {}
    constexpr EntityRef(std::uint16_t typeId, std::uint16_t generationId, std::uint16_t instanceId)
        : GlobalId(std::uint64_t{typeId} << 32 | std::uint64_t{generationId} << 16 | instanceId)
    {
    }

    constexpr std::uint16_t TypeId() const { return static_cast<std::uint16_t>(GlobalId >> 32); }
    constexpr std::uint16_t GenerationId() const { return static_cast<std::uint16_t>(GlobalId >> 16); }
    constexpr std::uint16_t InstanceId() const { return static_cast<std::uint16_t>(GlobalId); }

    constexpr explicit operator bool() const { return GlobalId != 0; }
    constexpr bool operator==(const EntityRef&) const = default;
};

} // namespace QvSim
