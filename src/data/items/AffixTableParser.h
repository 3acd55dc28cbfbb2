#pragma once
#include "data/items/AffixTable.h"

#include <optional>

// Reads the affix table from comma-separated text. Each row: id, item category, chance weight, lowest item level, where
// the name goes ("prefix", "suffix" or neither), four rarity marks, then for each of up to four attributes its type,
// target, stat, smallest and greatest value.
namespace AffixTableParser
{
// A row that doesn't read is logged and left out.
void ParseCSVTable(AffixTable& table, std::string_view text);
std::optional<ItemAffixRecipe> TryParseRow(std::string_view row);
// A mark counts unless it is empty or begins with 0.
Data::ItemRarityType ParseRarityFlags(std::string_view normal, std::string_view uncommon, std::string_view elite,
                                      std::string_view legendary);
} // namespace AffixTableParser
