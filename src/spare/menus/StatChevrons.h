#pragma once
#include "engine/scene/Component.h"
#include "schema/types_generated.h"

#include <array>

class Fixed;

// How good a stat is for an item's level and price: from -3 to 3.
int CalcChevrons(int itemLevel, int cost, Data::StatType stat, Fixed value);

// Arrows that show it, three for each direction.
class StatChevrons final : public Component
{
public:
    std::array<SceneObject*, 3> UpChevrons{}; // set by the template, like the next one
    std::array<SceneObject*, 3> DownChevrons{};

    void SetupChevrons(int rating);
};
