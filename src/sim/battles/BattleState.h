#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace QvSim
{

class SimWorld;

// One number or text of the state: "UnitAgent.42949672962.Rank" and what it is.
struct StateField {
    std::string Name;
    std::string Value;
    bool operator==(const StateField&) const = default;
};

// Everything that decides how the battle goes on, as the classes name it (state/State.h). Two devices in the same
// battle have the same after every frame. `StateHash` sees only a part of it, but never changes.
std::uint64_t FullStateHash(SimWorld& world);
std::vector<StateField> ReadState(SimWorld& world);

// In words: the first field that one has otherwise than the other, or not at all. Empty when both are the
// same.
std::string FirstDifference(const std::vector<StateField>& one, const std::vector<StateField>& other);

} // namespace QvSim
