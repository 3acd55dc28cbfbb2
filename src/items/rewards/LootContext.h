#pragma once
#include "data/items/ItemDropTableHolder.h"

enum class LootDropSize : std::int32_t { Small = 0, Medium = 1, Large = 2 };

// For what loot is rolled: a battle, a chest or an offer.
struct LootContext {
    std::int32_t ALevel = 1; // of the battle or the reward
    LootDropSize Size = LootDropSize::Small;
    std::int32_t MagicFind = 0;
    std::string ItemDropTableId = ItemDropTableHolder::DefaultItemDropTableId;
    bool GivesStandardCurrency = true;
};

// An item to be rolled. What isn't given is left to chance.
struct LootItemRecipe {
    std::optional<Data::ItemCategoryType> Category = {};
    std::optional<Data::ItemRarityType> Rarity = {};
    std::int32_t ItemLevel = 0; // 0: the level of the context
    std::string ResourceId = {};
    std::vector<std::string> OtherKinds = {}; // that it is none of, as long as there are more
};
