/*
 * Checks the lenient readers for map JSON. A value that is missing or does not fit gives an empty
 * optional, but a list with a broken element throws. The cases run the same text through the int,
 * unsigned short and bool readers to show where they differ.
 */
#include "spare/data/EdMapSerializer.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace QvEd::EdMapSerializer;

TEST(EdMapSerializer, TakesNumbersInAnyForm)
{
    struct Case {
        const char* Value;
        std::optional<int> Int, UShort;
        std::optional<bool> Bool;
    };
    const std::nullopt_t none = std::nullopt;
    // 70000 is above 65535, the highest unsigned short, and 3000000000 is above the highest 32-bit
    // int, yet both are true as a bool because they are not 0. A quoted number is read as a number
    // but not as a bool.
    for (const Case& c : {Case{"12", 12, 12, true},
                          {"12.0", 12, 12, true},
                          {"\"12\"", 12, 12, none},
                          {"0", 0, 0, false},
                          {"-1", -1, none, true},
                          {"70000", 70000, none, true},
                          {"3000000000", none, none, true},
                          {"true", 1, 1, true},
                          {"\"false\"", none, none, false},
                          {"\"1x\"", none, none, none},
                          {"null", none, none, none},
                          {"[1]", none, none, none}}) {
        // The value goes into the text as it stands, so the cases with inner quotes become JSON
        // strings.
        const Dict dict = Dict::parse(std::string("{\"key\":") + c.Value + "}");
        EXPECT_EQ(TryParseInt(dict, "key"), c.Int) << c.Value;
        EXPECT_EQ(TryParseUShort(dict, "key"), c.UShort) << c.Value;
        EXPECT_EQ(TryParseBool(dict, "key"), c.Bool) << c.Value;
        EXPECT_FALSE(TryParseInt(dict, "other"));
    }
}

TEST(EdMapSerializer, ReadsWhatItWrites)
{
    // The outer pairs begin with a string, which makes nlohmann::json build an object; the lists
    // of numbers become arrays.
    Dict map = {{"nexus", CreateTileCoordDict({3, -4})}, {"tiles", {512, 256}}, {"torn", {512, "?"}}};
    ASSERT_TRUE(TryParseDict(map, "nexus"));
    EXPECT_EQ(TryReadTileCoordDict(*TryParseDict(map, "nexus")), QvSim::TileCoord(3, -4));
    EXPECT_FALSE(TryReadTileCoordDict(map));
    EXPECT_FALSE(TryParseDict(map, "tiles"));
    EXPECT_TRUE(TryParseObjectList(map, "tiles"));
    EXPECT_EQ(TryParseUShortList(map, "tiles"), (std::vector<std::uint16_t>{512, 256}));
    EXPECT_FALSE(TryParseUShortList(map, "nexus"));
    EXPECT_THROW(TryParseUShortList(map, "torn"), std::invalid_argument);
}
