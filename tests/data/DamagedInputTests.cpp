// Whatever stands in a file: parsers refuse it or read it, and never reach beyond it.
#include "base/Random.h"
#include "data/ContentFolder.h"
#include "data/items/AffixTableParser.h"
#include "data/maps/EdMap.h"
#include "data/maps/SerializedMapData.h"
#include "schema/commands_forms.h"
#include "schema/save_forms.h"

#include <gtest/gtest.h>

using namespace Data;

namespace
{
// Changes, repeats or cuts out a few bytes here and there.
std::string Damaged(std::string text, SeededRandom& random)
{
    const auto below = [&random](std::size_t limit) { return static_cast<std::size_t>(random.NextInt()) % limit; };
    for (std::size_t change = 0; change <= below(4) && !text.empty(); ++change) {
        const std::size_t place = below(text.size());
        const std::size_t length = below(8);
        if (below(4) == 0)
            text.erase(place, length);
        else if (below(4) == 0)
            text.insert(place, text, below(text.size()), length);
        else
            text[place] = static_cast<char>(below(2) ? below(256) : text[below(text.size())]);
    }
    return below(10) ? text : text.substr(0, below(text.size() + 1));
}

template <class Read>
void ReadDamaged(const std::string& sound, Read read)
{
    SeededRandom random(20);
    for (int run = 0; run < 1000; ++run)
        read(Damaged(sound, random));
}
} // namespace

TEST(DamagedInput, Saves)
{
    LocalSaveDataT save;
    save.Inventory.emplace().Units.emplace(3).front().Affixes.emplace(2).front().AttribQLevels = {1, 2, 3};
    save.CompletedNodeIds = {"level_1", "level_2"};
    save.CurrentCavernId = "cavern_earth";
    ReadDamaged(SerializeToBinary(save), [](const std::string& bytes) {
        if (const auto read = DeserializeFromBinary<LocalSaveDataT>(bytes))
            SerializeToBinary(*read);
    });
}

TEST(DamagedInput, Messages)
{
    NetMsgCommandT orders;
    orders.Commands = {CommandSpawnSpecialSlugDataT{"slug", EntityRefWrapperDataT{7}}, CommandUpgradeSlugDataT{3},
                       CommandContentDataUnion(CommandContentData::CommandSellSlugTowerData)};
    ReadDamaged(SerializeToBinary(NetMessageT{orders}), [](const std::string& bytes) {
        if (const auto read = DeserializeFromBinary<NetMessageT>(bytes))
            SerializeToBinary(*read);
    });
}

TEST(DamagedInput, MapsAndTables)
{
    const ContentFolder content = ContentFolder::FromEnvironment();
    ReadDamaged(content.Read("JsonMaps/map_first_steps"), [](const std::string& json) {
        QvEd::EdMap map;
        if (const auto document = QvEd::ReadMapDocument(json))
            map.Show(*document);
        map.Tiles.SetTileSolid({1, 1}, QvEd::TileTerrainType::Cliff);
    });
    ReadDamaged("burly,Unit,5,3,Prefix,,,1,1,EnhancedStat,Self,MaxHealth,14,30,EnhancedStat,Self,Attack,5,12,,,,,,,,,,",
                [](const std::string& row) { AffixTableParser::TryParseRow(row); });
}
