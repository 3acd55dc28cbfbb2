#pragma once
#include "data/items/ItemDropTableHolder.h"
#include "items/definitions/ItemDefinitionFactory.h"
#include "items/generation/AffixGenerator.h"
#include "items/generation/GorvaldAbilityGenerator.h"
#include "items/rewards/LootContext.h"

// From where and at which levels an item is rolled.
struct ItemGenerationContext {
    const ItemDropTable* DropTable = nullptr; // none: the default table
    std::int32_t MinItemLevel = 1;
    std::int32_t MaxItemLevel = 1;
    std::int32_t MagicFindBonus = 0;
};

// An item that is rolled when it is bought: until then only its bounds are known.
struct RolledItemRecipe {
    std::optional<Data::ItemCategoryType> ItemCategory;
    Data::ItemRarityType MinItemRarity = Data::ItemRarityType::Normal;
    Data::ItemRarityType MaxItemRarity = Data::ItemRarityType::Legendary;
    std::string ResId; // empty: any from the drop table
    ItemGenerationContext ItemGenContext;
};

// Makes new items: their kind, level, rarity, affixes and, of a Gorvald, abilities.
class ItemDefGenerator
{
public:
    static constexpr int MaxItemLevel = 9;

    explicit ItemDefGenerator(const Data::QvDataLibrary& library)
        : _library(library),
          _dropTables(library),
          _affixes(library.AffixTable),
          _definitions(library),
          _gorvaldAbilities(library)
    {
    }

    // As asked for. Without an id it is any item of the category, with the same chance for each; without affixes it
    // rolls those of its rarity.
    ItemInstanceDefinition GenerateSpecificItem(Data::ItemCategoryType category, Data::ItemRarityType rarity,
                                                int itemLevel, std::string resourceId = {},
                                                std::optional<std::vector<ItemAffixInstance>> affixes = {}) const;
    // Rolled for a reward or an offer. Levels stay from 1 to the greatest one.
    ItemInstanceDefinition GenerateSpecificItem(const LootContext& context, const LootItemRecipe& wanted = {}) const;
    ItemInstanceDefinition GenerateSpecificItem(const RolledItemRecipe& recipe) const;

    // Whether a slug gets stronger with its next level: its record ends somewhere.
    bool CanGrow(const ItemInstanceDefinition& slug) const;

    // A slug, or one time in nine a Gorvald, if the table has both.
    static Data::ItemCategoryType GetRandomItemCategoryType(const ItemDropTable& table);

private:
    ItemInstanceDefinition Generate(Data::ItemCategoryType category, Data::ItemRarityType rarity, int itemLevel,
                                    std::string resourceId) const;

    const Data::QvDataLibrary& _library;
    ItemDropTableHolder _dropTables;
    AffixGenerator _affixes;
    ItemDefinitionFactory _definitions;
    GorvaldAbilityGenerator _gorvaldAbilities;
};
