#include "data/items/ItemDropTableParser.h"

#include "data/items/CsvRow.h"

namespace
{
enum Column { ItemId, Category, ChanceWeight, Level };

std::optional<ItemDropRate> ParseRow(const CsvRow& row)
{
    const std::string id(row.Cell(ItemId));
    if (id.empty())
        return Refuse("Empty itemId! row: {0}", row.Text());
    const auto category = row.Name(Category, Data::EnumValuesItemCategoryType(), Data::EnumNameItemCategoryType);
    if (!category)
        return Refuse("Failed to parse item category! itemId: {0}, item category: {1}", id, row.Cell(Category));
    const auto weight = row.Decimal(ChanceWeight);
    if (!weight)
        return Refuse("Failed to parse chance weight! itemId: {0}, row: {1}", id, row.Text());
    const auto level = row.Integer(Level);
    if (!level)
        return Refuse("Failed to parse minimum item level. itemId: {0}", id);
    return ItemDropRate{id, *category, *level, *weight};
}
} // namespace

void ItemDropTableParser::ParseCSVTable(ItemDropTable& table, std::string_view text)
{
    ForEachCsvRow(text, [&table](const CsvRow& row) {
        if (std::optional<ItemDropRate> rate = TryParseRow(row.Text()))
            table.Add(std::move(*rate));
    });
}

std::optional<ItemDropRate> ItemDropTableParser::TryParseRow(std::string_view text)
{
    return TryParseCsvRow(text, "ItemDropTable", ParseRow);
}
