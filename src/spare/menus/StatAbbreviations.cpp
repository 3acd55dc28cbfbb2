/*
 * Maps stats and kinds of damage to fixed short names. The views point to string literals, so
 * callers may keep them as long as they like.
 */
#include "spare/menus/StatAbbreviations.h"

namespace
{
constexpr std::string_view Unnamed = "???";
}

std::string_view StatHelper::StatToAbbrev(Data::StatType stat)
{
    using enum Data::StatType;
    switch (stat) {
    case MaxHealth:
        return "HP";
    case Attack:
        return "ATK";
    case MoveSpeed:
        return "MOV";
    case Cooldown:
        return "COL";
    case AttackRange:
        return "RNG";
    case Defense:
        return "DEF";
    case Resistances:
        return "RES";
    case Offense:
        return "OFF";
    case Support:
        return "SUP";
    case Recovery:
        return "RCV";
    case Utility:
        return "UTL";
    // Catches every stat not listed above, so a new one shows as unnamed until it gets a case.
    default:
        return Unnamed;
    }
}

std::string_view StatHelper::DamageToAbbrev(Data::DamageType damage)
{
    using enum Data::DamageType;
    switch (damage) {
    case Physical:
        return "PHYS";
    case Fire:
        return "FIRE";
    case Cold:
        return "COLD";
    case Electric:
        return "ELEC";
    case Psychic:
        return "PSYC";
    case Healing:
        return "HEAL";
    }
    // Reached only by a value without a case; as the switch has no default, compilers can warn
    // about a kind that was forgotten.
    return Unnamed;
}
