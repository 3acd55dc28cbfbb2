#pragma once
#include "engine/draw/Picture.h"
#include "schema/types_generated.h"

class Assets;

// Signs and colours that stand for what an item is. A sign that nobody has drawn is no picture and a line in the log.

struct SlugArchetypeInfo {
    PicturePtr Icon;
    std::string Label;
};

class ItemAssetsScriptable
{
public:
    explicit ItemAssetsScriptable(Assets& assets);
    const SlugArchetypeInfo& GetArchetypeInfo(Data::UnitArchetypeType archetype) const; // the first for an unknown one

private:
    std::vector<SlugArchetypeInfo> _archetypeInfos; // by type
};

class ItemColorScriptable
{
public:
    explicit ItemColorScriptable(Assets& assets) : _assets(assets) {}
    Color TextColorForRarity(Data::ItemRarityType rarity) const; // on paper; white for what is no single rarity
    PicturePtr SpriteForItemCategory(Data::ItemCategoryType category) const;

private:
    Assets& _assets;
};

class StatIconsScriptable
{
public:
    explicit StatIconsScriptable(Assets& assets) : _assets(assets) {}
    PicturePtr GetIcon(Data::StatType stat) const;
    PicturePtr GetDamageIcon(Data::DamageType damage) const;
    PicturePtr TryGetPrimaryStat(Data::StatType stat) const; // only of those that tell most about a slug

private:
    Assets& _assets;
};
