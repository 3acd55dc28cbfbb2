/*
 * Chooses pictures, labels and text colours for the types of items, stats and damage. Archetype
 * signs are fetched once into a list, while the others are looked up at each call. Stat and damage
 * signs go through FindSign, which builds the address from the schema's name of the value, so
 * renaming a value there also changes the file that is looked for.
 */
#include "look/assets/ItemLooks.h"

#include "base/LetterCase.h"
#include "base/Log.h"
#include "engine/assets/Assets.h"

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
// "MaxHealth" is drawn in "stat_maxhealth".
PicturePtr FindSign(Assets& assets, const char* folder, std::string name, const char* what)
{
    // Only the address is in small letters; the warning below shows the name as the schema writes
    // it.
    const std::string address = folder + ToLower(name);
    // The catalogue is asked first, so a missing sign ends in a warning and a null picture, which
    // callers have to expect.
    if (assets.Contents().Find(address))
        return assets.Get<Picture>(address);
    Log::Warning("Did not find icon for " + std::string(what) + ": " + name);
    return nullptr;
}
} // namespace

ItemAssetsScriptable::ItemAssetsScriptable(Assets& assets)
{
    // In the order of the types.
    for (const auto& [file, label] :
         {std::pair("balanced", "All-rounder"), std::pair("tank", "Tank"), std::pair("rusher", "Rusher"),
          std::pair("attacker", "Attacker"), std::pair("caster_healer", "Healer"), std::pair("caster_buffer", "Helper"),
          std::pair("caster_debuffer", "Trickster")})
        _archetypeInfos.push_back({assets.Get<Picture>(std::string("Pictures/hud/role_") + file), label});
}

const SlugArchetypeInfo& ItemAssetsScriptable::GetArchetypeInfo(Data::UnitArchetypeType archetype) const
{
    // The type's number is the place in the list, so the list in the constructor must follow the
    // enum. It has seven entries: 6 is the "Trickster", while 7 or more falls back to 0, the
    // "All-rounder".
    const auto index = std::size_t(archetype);
    return _archetypeInfos[index < _archetypeInfos.size() ? index : 0];
}

Color ItemColorScriptable::TextColorForRarity(ItemRarityType rarity) const
{
    switch (rarity) {
    case ItemRarityType::Normal:
        return Color::Hex(0x5c5870);
    case ItemRarityType::Uncommon:
        return Color::Hex(0x1f6a3f);
    case ItemRarityType::Elite:
        return Color::Hex(0x29599f);
    case ItemRarityType::Legendary:
        return Color::Hex(0x8a4c00);
    default:
        return Colors::White;
    }
}

PicturePtr ItemColorScriptable::SpriteForItemCategory(ItemCategoryType category) const
{
    // The cases match those of ArenaAssetLibrary::IconsOf, and what has no case counts as a slug
    // in both.
    switch (category) {
    case ItemCategoryType::Gorvald:
        return _assets.Get<Picture>("Pictures/hud/kind_gorvald");
    case ItemCategoryType::GorvaldAbility:
        return _assets.Get<Picture>("Pictures/hud/kind_ability");
    case ItemCategoryType::Building:
        return _assets.Get<Picture>("Pictures/hud/kind_building");
    default:
        return _assets.Get<Picture>("Pictures/hud/kind_slug");
    }
}

PicturePtr StatIconsScriptable::GetIcon(Data::StatType stat) const
{
    return FindSign(_assets, "Pictures/hud/stat_", Data::EnumNameStatType(stat), "stat");
}

PicturePtr StatIconsScriptable::TryGetPrimaryStat(Data::StatType stat) const
{
    using enum Data::StatType;
    // Other stats give null and a warning even if a sign is drawn for them; GetIcon is the way to
    // those.
    if (stat == MaxHealth || stat == AttackRange || stat == Attack)
        return GetIcon(stat);
    Log::Warning(std::string("Could not find primary stat prefab for stat: ") + Data::EnumNameStatType(stat));
    return nullptr;
}

PicturePtr StatIconsScriptable::GetDamageIcon(Data::DamageType damage) const
{
    return FindSign(_assets, "Pictures/hud/damage_", Data::EnumNameDamageType(damage), "damage type");
}
