#pragma once
#include "engine/math/Vector2.h"
#include "items/instances/ItemInstances.h"

class Button;
class SceneObject;

// The greatest values that items have, against which their bars are drawn.
struct ValueMaxConfig {
    int MaxAttack = 1;
    int MaxHealth = 1;
    double MaxMoveSpeed = 0.5;
    double MaxAttackSpeed = 0.1; // attacks in a second
    double MaxAttackRange = 0.1;
    int MaxDefense = 1;

    static double CalcAttackSpeed(double cooldownSeconds);
    static ValueMaxConfig DefaultForLevel(int level);
};

// An item in plain words and bars, on paper.
SceneObject& AddItemDetails(SceneObject& parent, const IItemInstance& item, Vector2 size);
