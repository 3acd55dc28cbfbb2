#pragma once
#include "engine/math/Vector3.h"

#include <cstdint>
#include <string>

namespace QvSim
{
class SlugAbility;
struct Damage;
} // namespace QvSim

// Short texts that float up where something happened to a unit of that height. When too many are up, one is left out.
class ITextFeedback
{
public:
    virtual ~ITextFeedback() = default;
    virtual void ShowDamage(const Vector3& place, float height, const QvSim::Damage& damage) = 0; // or healing
    // One number for all that a power does, by the global id of its area. It stays until a while after the last hit.
    virtual void ShowPower(std::uint64_t area, const Vector3& place, const QvSim::Damage& damage, bool hitsUs) = 0;
    virtual void ShowEnemysPowerName(const Vector3& place, const std::string& name) = 0;
    virtual void ShowResource(const Vector3& place, float height, int amount) = 0;
    virtual void ShowAbility(const Vector3& place, float height, const QvSim::SlugAbility& ability) = 0;
};
