#pragma once
#include "engine/draw/Mesh.h"

#include <numeric>

// What a mesh of several parts wears, as the key of a table.
struct MaterialSequence {
    std::vector<MaterialPtr> MaterialList;

    bool operator==(const MaterialSequence&) const = default;
};

template <>
struct std::hash<MaterialSequence> {
    std::size_t operator()(const MaterialSequence& sequence) const
    {
        return std::accumulate(
            sequence.MaterialList.begin(), sequence.MaterialList.end(), std::size_t(0),
            [](std::size_t sum, const MaterialPtr& material) { return sum + std::hash<MaterialPtr>()(material); });
    }
};
