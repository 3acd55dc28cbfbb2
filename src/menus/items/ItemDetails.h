#pragma once
#include "engine/math/Vector2.h"
#include "engine/scene/Component.h"
#include "items/instances/ItemInstances.h"

// The greatest values that items have, against which their bars are drawn.
struct ValueMaxConfig {
    int MaxAttack = 1;
    int MaxHealth = 1;
    double MaxMoveSpeed = 0.5;
    double MaxAttackSpeed = 0.1; // attacks in a second
    double MaxAttackRange = 0.1;
    int MaxDefense = 1;

    void Reset() { *this = {}; }
    void UpdateValues(const ValueMaxConfig& other); // to the greater one of each

    static double CalcAttackSpeed(double cooldownSeconds);
    static ValueMaxConfig DefaultForLevel(int level);
};

// A column with a bar for each stat of an item.
class UIItemStatBars final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    const IItemInstance* Info = nullptr; // set by the template, like the next one; needed to draw them alone
    float Width = 0;

    void RefreshStats(const ValueMaxConfig& maxValues); // draws them anew, against these values
};

// An item in plain words and bars, on paper.
SceneObject& AddItemDetails(SceneObject& parent, const IItemInstance& item, Vector2 size);
