#pragma once
#include "data/items/ItemDropTable.h"

// Reads a drop table from comma-separated text. Each row: item id, item category, chance weight, lowest item level.
namespace ItemDropTableParser
{
// A row that doesn't read is logged and left out.
void ParseCSVTable(ItemDropTable& table, std::string_view text);
std::optional<ItemDropRate> TryParseRow(std::string_view row);
} // namespace ItemDropTableParser
