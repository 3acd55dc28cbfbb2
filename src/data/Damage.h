#pragma once

#include "base/Fixed.h"
#include "data/DesignRecords.h"

#include <cstdint>

// What hurts and heals, as design records give it and the battle computes with it.
namespace QvSim
{
struct DamageMultiplier;

struct Damage {
    std::int32_t Physical = 0;
    std::int32_t Fire = 0;
    std::int32_t Cold = 0;
    std::int32_t Electric = 0;
    std::int32_t Psychic = 0;
    std::int32_t Healing = 0;

    Damage() = default;
    Damage(int physical, int fire, int cold, int electric, int psychic, int healing);
    explicit Damage(const Data::DamageData* data); // none: no damage

    int TotalDamage() const { return Physical + Fire + Cold + Electric + Psychic; }
    bool IsHealing() const { return Healing > 0; }
    bool IsZero() const { return TotalDamage() == 0 && Healing == 0; }

    // Reads the amounts as percentages of resistance: 25 gives the factor 0.75.
    DamageMultiplier ConvertResistanceToDamageMultiplier() const;
    // Scales each kind by 1/4 to 7/4; what was there never drops below 1.
    void ApplyResistances(const DamageMultiplier& resistances);
    // Lowers each kind but healing; what was there never drops below 1.
    void ApplyDefense(int defense);

    bool operator==(const Damage&) const = default;
};

struct DamageMultiplier {
    Fixed Physical;
    Fixed Fire;
    Fixed Cold;
    Fixed Electric;
    Fixed Psychic;
    Fixed Healing;

    DamageMultiplier() = default;
    DamageMultiplier(Fixed physical, Fixed fire, Fixed cold, Fixed electric, Fixed psychic, Fixed healing);
    explicit DamageMultiplier(const Data::DamageMultiplyData* data); // none: all factors 0

    static const DamageMultiplier One;

    Fixed AbsoluteMaxValue() const;

    bool operator==(const DamageMultiplier&) const = default;
};

Damage Lerp(const Damage& a, const Damage& b, Fixed t);
Damage operator+(const Damage& a, const Damage& b);
Damage operator-(const Damage& a, const Damage& b); // takes at most what is there
Damage operator*(const Damage& a, Fixed factor);    // cut towards zero
Damage operator+(const Damage& a, const DamageMultiplier& b);
Damage operator*(const Damage& a, const DamageMultiplier& b); // rounded

DamageMultiplier Lerp(const DamageMultiplier& a, const DamageMultiplier& b, Fixed t);
DamageMultiplier operator+(const DamageMultiplier& a, const DamageMultiplier& b);
DamageMultiplier operator-(const DamageMultiplier& a, const DamageMultiplier& b);
DamageMultiplier operator*(const DamageMultiplier& a, const DamageMultiplier& b);
DamageMultiplier operator*(const DamageMultiplier& a, Fixed factor);
} // namespace QvSim
