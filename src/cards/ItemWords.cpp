#include "cards/ItemWords.h"

#include "base/Text.h"
#include "cards/stats/StatReading.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"

#include <cmath>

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

// Of the Gorvald, from which the power takes its strength.
std::string StrengthOf(Data::GorvaldAbilitySlotFlags flags)
{
    using enum Data::GorvaldAbilitySlotFlags;
    return flags == Support ? "Support" : flags == Recovery ? "Recovery" : flags == Utility ? "Utility" : "Offense";
}

void AddFigures(std::vector<std::string>& lines, const QvSim::HealthOverTimeElementDI& element,
                const std::string& strength)
{
    using All = QvSim::DamageMultiplier;
    for (const auto& [factor, words] : {std::pair(&All::Physical, "damage"),
                                        {&All::Fire, "fire damage"},
                                        {&All::Cold, "cold damage"},
                                        {&All::Electric, "electric damage"},
                                        {&All::Psychic, "psychic damage"},
                                        {&All::Healing, "healing"}})
        if (const Fixed share = element.DamageFormula.StatMultiplier.*factor; share > 0)
            lines.push_back(Format("{0}% of {1} as {2} every {3} s", StatHelper::Rounded(share.ToDouble() * 100),
                                   strength, words, StatHelper::Rounded(element.RepeatSeconds.ToDouble())));
}

void AddFigures(std::vector<std::string>& lines, const QvSim::StatModElementDI& change, const std::string& /*strength*/)
{
    using Data::StatType;
    const bool isFactor = change.Function == QvSim::StatFunctionType::Multiply;
    const double value = change.FixValue.ToDouble();
    // Who rests three times as long strikes a third as often.
    const bool isRest = isFactor && (change.Stat == StatType::Cooldown || change.Stat == StatType::GlobalCooldown);
    const double amount = !isFactor ? value : std::round(((isRest ? 1 / value : value) - 1) * 100);
    lines.push_back(Format("{0}{1}{2} {3}", amount > 0 ? "+" : "", StatHelper::Rounded(amount), isFactor ? "%" : "",
                           isRest ? "Attack Speed" : WithBlanks(Data::EnumNameStatType(change.Stat))));
}
} // namespace

std::vector<std::string> ItemWords::FiguresOf(const QvSim::ISimGorvaldAbilityInstanceData& power)
{
    std::vector<std::string> lines;
    if (const auto& area = power.AreaEffectDispenser) {
        for (const QvSim::StatusEffectElementDI& element : area->StatusEffect.Elements)
            std::visit([&](const auto& effect) { AddFigures(lines, effect, StrengthOf(power.SlotFlags)); },
                       element.Effect);
        const double seconds = (area->DurationSeconds + area->EffectLingerSeconds).ToDouble();
        lines.push_back(Format("Radius {0}, for {1} s", StatHelper::Rounded(area->Radius.ToDouble()),
                               StatHelper::Rounded(seconds)));
    } else if (const auto* lift = std::get_if<QvSim::AA_DespawnDI>(&power.Action)) {
        lines.push_back(Format("Radius {0}", StatHelper::Rounded(lift->Radius.ToDouble())));
    }
    return lines;
}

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
