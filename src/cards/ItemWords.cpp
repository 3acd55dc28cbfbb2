#include "cards/ItemWords.h"

#include "base/Text.h"

using Data::ItemAttributeTarget;
using Data::ItemCategoryType;

namespace
{
// "of_quick_hiccups" is "Quick Hiccups".
std::string Spoken(std::string affixId)
{
    if (affixId.starts_with("of_"))
        affixId.erase(0, 3);
    bool begins = true;
    for (char& letter : affixId) {
        if (letter == '_')
            letter = ' ';
        else if (begins && letter >= 'a' && letter <= 'z')
            letter = char(letter - 'a' + 'A');
        begins = letter == ' ';
    }
    if (affixId.starts_with("The ")) // "of the Long Lunge"
        affixId[0] = 't';
    return affixId;
}

// "MaxHealth" is "Max Health".
std::string WithBlanks(std::string_view name)
{
    std::string words;
    for (const char letter : name) {
        if (!words.empty() && letter >= 'A' && letter <= 'Z')
            words += ' ';
        words += letter;
    }
    return words;
}

std::string NameOf(ItemAttributeTarget target, ItemCategoryType ofItem)
{
    const bool isParent = target == ItemAttributeTarget::Parent;
    const bool isChildren = target == ItemAttributeTarget::Children;
    if (isParent && ofItem == ItemCategoryType::Unit)
        return "Parent Building";
    if (isParent && (ofItem == ItemCategoryType::Gorvald || ofItem == ItemCategoryType::GorvaldAbility))
        return "Gorvald";
    if (isChildren && ofItem == ItemCategoryType::Gorvald)
        return "Gorvald Abilities";
    if (isChildren && ofItem == ItemCategoryType::Building)
        return "Contained Slugs";
    return WithBlanks(Data::EnumNameItemAttributeTarget(target));
}
} // namespace

std::string ItemWords::AffixedName(const ItemInstanceDefinition& item)
{
    std::string name = item.ItemName;
    bool hasSuffix = false;
    for (const ItemAffixInstance& affix : item.Affixes) {
        if (affix.NamePosition == ItemAffixNamePosition::Prefix) {
            name = Spoken(affix.AffixId) + " " + name;
        } else if (affix.NamePosition == ItemAffixNamePosition::Suffix) {
            name += (hasSuffix ? " and " : " of ") + Spoken(affix.AffixId);
            hasSuffix = true;
        }
    }
    return name;
}

std::string ItemWords::Describe(const ItemAttributeInstance& attribute, ItemCategoryType ofItem)
{
    const std::string stat = attribute.Stat ? WithBlanks(Data::EnumNameStatType(*attribute.Stat)) : "";
    std::string words;
    if (attribute.Attribute == Data::ItemAttributeType::EnhancedStat)
        words = Format("{0}{1}% {2}", attribute.Value > 0 ? "+" : "", attribute.Value, stat);
    else if (attribute.Attribute == Data::ItemAttributeType::AdditionalStat)
        words = Format("{0} Additional {1}", attribute.Value, stat);
    if (attribute.Target != ItemAttributeTarget::Self)
        words += " to " + NameOf(attribute.Target, ofItem);
    return words;
}

std::string ItemWords::Requirement(const ItemInstanceDefinition& item)
{
    return Format(item.ItemCategory == ItemCategoryType::GorvaldAbility
                      ? "Requires equipped Gorvald with level {0} or higher."
                      : "Requires Player level {0} or higher.",
                  item.ItemLevel);
}

std::string ItemWords::NameFromId(std::string resourceId)
{
    for (const std::string_view kind : {"slug_", "cmda_", "bldg_", "gorvald_"}) {
        if (resourceId.starts_with(kind)) {
            resourceId.erase(0, kind.size());
            break;
        }
    }
    if (resourceId.ends_with("_zone"))
        resourceId.erase(resourceId.size() - 5);
    return Spoken(std::move(resourceId));
}
