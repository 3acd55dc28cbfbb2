/*
 * Finds the burst, colour and camera shake for an area or ability in a fixed table. The entries
 * are static, so the returned reference stays valid.
 */
#include "arena/effects/AreaLook.h"

#include <algorithm>

const AreaLook& AreaLook::Of(std::string_view id)
{
    static constexpr AreaLook looks[]{
        {"bad_mushrooms", Burst::Spore, Color::Hex(0x9bc04a)},
        {"spores", Burst::Spore, Color::Hex(0xb56a9c)},
        {"flame_strike", Burst::Fire, Color::Hex(0xff6a3a), 1.2f},
        {"embers", Burst::Fire, Color::Hex(0xff9a4a)},
        {"healing_rain", Burst::Heal, Color::Hex(0x5fe0a0)},
        {"pep_talk", Burst::Star, Color::Hex(0xffd34e)},
        {"shell_shield", Burst::Glow, Color::Hex(0xb9c4d8)},
        {"snow_day", Burst::Frost, Color::Hex(0x9fdcff)},
        {"soft_spot", Burst::Heart, Color::Hex(0xff9ab0)},
        {"sticky_jam", Burst::Drop, Color::Hex(0xe05070)},
        {"thunder_nap", Burst::Spark, Color::Hex(0x8a8aff), 0.8f},
        {"turbo_snack", Burst::Leaf, Color::Hex(0x40d0b0)},
        {"ghost_story", Burst::Smoke, Color::Hex(0xb08adf)},
        {"drop_in", Burst::Dust, Color::Hex(0xf0b33c), 0.6f},
        {"recall", Burst::Glow, Color::Hex(0x7ab8ff)},
    };
    static constexpr AreaLook unknown{"", Burst::Glow, Colors::White};
    // Cuts through the first underscore only: "cmda_flame_strike" becomes "flame_strike". Without
    // an underscore, npos + 1 wraps round to 0 and the whole id is looked up. An id that has no
    // prefix but an underscore of its own would lose its first word.
    const std::string_view name = id.substr(id.find('_') + 1);
    const auto* look = std::ranges::find(looks, name, &AreaLook::Name);
    return look == std::end(looks) ? unknown : *look;
}
