#pragma once
#include "engine/math/Vector3.h"

enum class ArenaAlertType {
    LocalSlugsInCombat,
    LocalBaseUnderAttack,
    LocalNexusUnderAttack,
    EnemyNexusUnderAttack,
    GorvaldUnderAttack
};

// Tells the player of fights out of view.
class IArenaAlerts
{
public:
    virtual ~IArenaAlerts() = default;
    virtual void TryRaiseAlert(ArenaAlertType type, const Vector3& place) = 0; // each kind only now and then
};
