#include "data/items/AffixTableParser.h"

#include "base/LetterCase.h"
#include "data/items/CsvRow.h"

using namespace Data;

namespace
{
enum Column {
    AffixId,
    Category,
    ChanceWeight,
    Level,
    NameType,
    RarityNormal,
    RarityUncommon,
    RarityElite,
    RarityLegendary,
    FirstAttribute
};
enum AttributeColumn { Type, Target, Details, Min, Max, ColumnsOfAttribute };
constexpr int MaxAttributes = 4;

ItemAffixNamePosition ParseNamePosition(std::string_view cell)
{
    const std::string text = ToLower(std::string(cell));
    if (text.find("pre") != std::string::npos)
        return ItemAffixNamePosition::Prefix;
    return text.find("suf") != std::string::npos ? ItemAffixNamePosition::Suffix : ItemAffixNamePosition::None;
}

std::optional<ItemAttributeRange> ParseAttribute(const CsvRow& row, int first, const std::string& id)
{
    const auto target = row.Name(first + Target, EnumValuesItemAttributeTarget(), EnumNameItemAttributeTarget);
    if (!target)
        return Refuse("Failed to parse attrib target. affix id: {0}, target: {1}", id, row.Cell(first + Target));
    const auto type = row.Name(first + Type, EnumValuesItemAttributeType(), EnumNameItemAttributeType);
    if (!type)
        return Refuse("Failed to parse attribute type. affix id: {0}, attrib: {1}", id, row.Cell(first + Type));
    const auto stat = row.Name(first + Details, EnumValuesStatType(), EnumNameStatType);
    if (!stat)
        return Refuse("Failed to parse stat type from details. affix id: {0}, details: {1}", id,
                      row.Cell(first + Details));
    const auto min = row.Integer(first + Min);
    const auto max = row.Integer(first + Max);
    if (!min || !max)
        return Refuse("Failed to parse attrib min/max. affix id: {0}", id);
    return ItemAttributeRange{.Attribute = *type, .Target = *target, .Stat = stat, .MinValue = *min, .MaxValue = *max};
}

std::optional<ItemAffixRecipe> ParseRow(const CsvRow& row)
{
    const std::string id(row.Cell(AffixId));
    if (id.empty())
        return Refuse("Empty affixId! row: {0}", row.Text());
    const auto category = row.Name(Category, EnumValuesItemCategoryType(), EnumNameItemCategoryType);
    if (!category)
        return Refuse("Failed to parse item category! affix id: {0}, item category: {1}", id, row.Cell(Category));
    const auto weight = row.Decimal(ChanceWeight);
    if (!weight)
        return Refuse("Failed to parse chance weight! affix id: {0}, row: {1}", id, row.Text());
    const ItemAffixNamePosition position = ParseNamePosition(row.Cell(NameType));
    const ItemRarityType rarities = AffixTableParser::ParseRarityFlags(
        row.Cell(RarityNormal), row.Cell(RarityUncommon), row.Cell(RarityElite), row.Cell(RarityLegendary));
    const auto level = row.Integer(Level);
    if (!level)
        return Refuse("Failed to parse minimum item level. affix id: {0}", id);

    ItemAffixRecipe recipe{id, *category, rarities, position, *level, *weight, {}};
    for (int n = 0; n < MaxAttributes; ++n) {
        const int first = FirstAttribute + n * ColumnsOfAttribute;
        if (row.Cell(first + Type).empty())
            break;
        const std::optional<ItemAttributeRange> attribute = ParseAttribute(row, first, id);
        if (!attribute)
            return std::nullopt;
        recipe.Attributes.push_back(*attribute);
    }
    if (recipe.Attributes.empty())
        return Refuse("Affix has no valid attributes! affix id: {0}", id);
    return recipe;
}
} // namespace

void AffixTableParser::ParseCSVTable(AffixTable& table, std::string_view text)
{
    ForEachCsvRow(text, [&table](const CsvRow& row) {
        if (std::optional<ItemAffixRecipe> recipe = TryParseRow(row.Text()))
            table.Add(std::move(*recipe));
    });
}

std::optional<ItemAffixRecipe> AffixTableParser::TryParseRow(std::string_view text)
{
    return TryParseCsvRow(text, "affix", ParseRow);
}

ItemRarityType AffixTableParser::ParseRarityFlags(std::string_view normal, std::string_view uncommon,
                                                  std::string_view elite, std::string_view legendary)
{
    const auto flag = [](std::string_view cell, ItemRarityType rarity) {
        return cell.empty() || cell.starts_with('0') ? ItemRarityType{} : rarity;
    };
    return flag(normal, ItemRarityType::Normal) | flag(uncommon, ItemRarityType::Uncommon) |
           flag(elite, ItemRarityType::Elite) | flag(legendary, ItemRarityType::Legendary);
}
