#include "party/player/NetworkLoadout.h"

#include "items/generation/AffixGenerator.h"
#include "profile/LocalProfile.h"

#include <algorithm>

namespace
{
constexpr std::int32_t GreatestLevel = LocalProfile::MaxLevel;
constexpr std::size_t LeastItemBytes = 22;
constexpr std::size_t LeastAffixBytes = 8;
constexpr std::size_t MostLoadoutBytes = 12 * 1024; // twice a full one: those of all players travel in one message

std::vector<char16_t> ToUtf16(std::string_view text)
{
    std::vector<char16_t> units;
    for (std::size_t i = 0; i < text.size();) {
        const auto lead = static_cast<unsigned char>(text[i]);
        const int more = lead < 0x80 ? 0 : lead < 0xE0 ? 1 : lead < 0xF0 ? 2 : 3;
        char32_t code = more == 0 ? lead : lead & (0x3F >> more);
        for (int k = 1; k <= more && i + static_cast<std::size_t>(k) < text.size(); ++k)
            code = code << 6 | (static_cast<unsigned char>(text[i + static_cast<std::size_t>(k)]) & 0x3F);
        i += static_cast<std::size_t>(more) + 1;
        if (code >= 0x10000) {
            units.push_back(static_cast<char16_t>(0xD7C0 + (code >> 10)));
            code = 0xDC00 + (code & 0x3FF);
        }
        units.push_back(static_cast<char16_t>(code));
    }
    return units;
}

// None for halves of a character that stand alone.
std::optional<std::string> FromUtf16(const std::vector<char16_t>& units)
{
    std::string text;
    for (std::size_t i = 0; i < units.size(); ++i) {
        char32_t code = units[i];
        if (code >= 0xD800 && code < 0xE000) {
            if (code >= 0xDC00 || i + 1 == units.size() || units[i + 1] < 0xDC00 || units[i + 1] >= 0xE000)
                return {};
            code = 0x10000 + ((code - 0xD800) << 10) + (units[++i] - 0xDC00u);
        }
        const int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        static constexpr int Leads[] = {0, 0xC0, 0xE0, 0xF0};
        text += static_cast<char>(Leads[more] | static_cast<int>(code >> (6 * more)));
        for (int k = more - 1; k >= 0; --k)
            text += static_cast<char>(0x80 | ((code >> (6 * k)) & 0x3F));
    }
    return text;
}

void Text(MessageWriter& writer, std::string& text)
{
    writer(ToUtf16(text));
}
void Text(MessageReader& reader, std::string& text)
{
    std::vector<char16_t> units;
    reader(units);
    const std::optional<std::string> read = FromUtf16(units);
    reader.Require(read.has_value());
    text = read.value_or("");
}

void Affix(auto& serializer, MsgData_ItemAffixInstance& affix)
{
    Text(serializer, affix.AffixId);
    serializer(affix.AttribQLevels);
}

void Item(auto& serializer, MsgData_ItemInstance& item)
{
    using enum Data::ItemRarityType;
    serializer(item.Category, item.Rarity, item.Level);
    serializer.Require(static_cast<int>(item.Category) <= static_cast<int>(Data::ItemCategoryType::Building));
    serializer.Require(static_cast<int>(item.Rarity) == 0 || item.Rarity == Normal || item.Rarity == Uncommon ||
                       item.Rarity == Elite || item.Rarity == Legendary);
    serializer.Require(item.Level >= 0 && item.Level <= GreatestLevel);
    Text(serializer, item.ResId);
    Text(serializer, item.InstanceId);
    serializer.Count(item.Affixes, LeastAffixBytes);
    serializer.Require(item.Affixes.size() <= AffixGenerator::MostAffixes);
    serializer.Count(item.ChildrenIds, sizeof(std::uint32_t));
    for (MsgData_ItemAffixInstance& affix : item.Affixes)
        Affix(serializer, affix);
    for (std::string& child : item.ChildrenIds)
        Text(serializer, child);
}

void Loadout(auto& serializer, MsgData_PlayerLoadout& loadout)
{
    serializer(loadout.PlayerLevel);
    serializer.Require(loadout.PlayerLevel >= 0 && loadout.PlayerLevel <= GreatestLevel);
    Item(serializer, loadout.Gorvald);
    for (auto* items : {&loadout.Slugs, &loadout.Abilities, &loadout.Buildings})
        serializer.Count(*items, LeastItemBytes);
    for (auto* items : {&loadout.Slugs, &loadout.Abilities, &loadout.Buildings})
        for (MsgData_ItemInstance& item : *items)
            Item(serializer, item);
}
} // namespace

void Network_PlayerLoadout::NetworkSerialize(MessageWriter& writer)
{
    Loadout(writer, Value);
}

void Network_PlayerLoadout::NetworkSerialize(MessageReader& reader)
{
    const std::size_t before = reader.BytesLeft();
    Loadout(reader, Value);
    reader.Require(before - reader.BytesLeft() <= MostLoadoutBytes);
}

bool Network_PlayerLoadout::operator==(const Network_PlayerLoadout& other) const
{
    MessageWriter ours, theirs;
    ours(*this);
    theirs(other);
    return ours.Bytes() == theirs.Bytes();
}
