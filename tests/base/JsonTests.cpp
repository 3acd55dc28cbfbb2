#include "base/Json.h"
#include "base/Random.h"

#include <gtest/gtest.h>

namespace
{
enum class Kind : std::int8_t { Small, Large = 3 };

struct Place {
    std::int16_t X = 0;
    Kind Kind = Kind::Small;
    using Fields = FieldsOf<Hidden(&Place::X), &Place::Kind>;
    bool operator==(const Place&) const = default;
};
struct Camp : Place {
    std::string Name = "camp";
    std::uint64_t Id = 0;
    float Turn = 0;
    bool IsOpen = false;
    std::vector<Place> Around;
    std::vector<std::uint16_t> Tiles;
    int NotStored = 0;
    using Fields = FieldsAfter<Place, &Camp::Name, &Camp::Id, &Camp::Turn, &Camp::IsOpen, &Camp::Around, &Camp::Tiles>;
    bool operator==(const Camp&) const = default;
};
} // namespace

TEST(Json, WritesBaseFieldsFirstAndReadsTheSameBack)
{
    Camp camp;
    camp.X = -7;
    camp.Name = "\"Ö\"\n\x01\\";
    camp.Id = 18446744073709551615u;
    camp.Turn = 0.1f;
    camp.Around = {Place{2, Kind::Large}};
    camp.Tiles = {512, 65535};
    const std::string json = WriteJson(camp);
    EXPECT_EQ(json, R"({"X":-7,"Kind":0,"Name":"\"Ö\"\n\u0001\\","Id":18446744073709551615,"Turn":0.1,"IsOpen":false,)"
                    R"("Around":[{"X":2,"Kind":3}],"Tiles":[512,65535]})");
    const Result<Camp> read = ReadJson<Camp>(json, 1000);
    ASSERT_TRUE(read) << read.Why();
    EXPECT_EQ(*read, camp);
    EXPECT_EQ(ReadJson<Camp>(json, 20).Why(), "The text is too long.");
}

TEST(Json, MissingKeysKeepDefaultsAndUnknownOnesArePassedOver)
{
    const Result<Camp> camp = ReadJson<Camp>(
        R"( { "Else" : [1.5e3, {"a":null}, "\ud83d\ude00", true], "X" : 3 , "Name":"\u00e9\ud83d\ude00" } )", 200);
    ASSERT_TRUE(camp) << camp.Why();
    EXPECT_EQ(camp->X, 3);
    EXPECT_EQ(camp->Name, "é😀");
    EXPECT_EQ(camp->Kind, Kind::Small);
    EXPECT_EQ(ReadJson<Camp>("{}", 2)->Name, "camp");
}

namespace
{
struct Envelope {
    std::string Kind;
    JsonText Content;
    std::vector<JsonText> More;
    using Fields = FieldsOf<&Envelope::Kind, &Envelope::Content, &Envelope::More>;
};
} // namespace

TEST(Json, KeepsPartsForOthersToRead)
{
    const Result<Envelope> read = ReadJson<Envelope>(R"({"Kind":"Place","Content": {"X": 5} ,"More":[ 1,"a"]})", 100);
    ASSERT_TRUE(read) << read.Why();
    EXPECT_EQ(ReadJson<Place>(read->Content.Text, 100)->X, 5);
    EXPECT_EQ(WriteJson(*read), R"({"Kind":"Place","Content":{"X":5},"More":[1,"a"]})");
    EXPECT_FALSE(ReadJson<Envelope>(R"({"Content":{]})", 100));
}

TEST(Json, RefusesWhatDoesNotFit)
{
    const std::string deep = R"({"Else":)" + std::string(100, '[') + std::string(100, ']') + "}";
    for (const std::string text : {"",
                                   "[]",
                                   "{",
                                   "{}x",
                                   "{,}",
                                   R"({"X":1,})",
                                   R"({"X":32768})",
                                   R"({"X":1.0})",
                                   R"({"X":"1"})",
                                   R"({"X":null})",
                                   R"({"X":01})",
                                   R"({"X":+1})",
                                   R"({"Kind":200})",
                                   R"({"Id":-1})",
                                   R"({"Turn":1e99})",
                                   R"({"Turn":nan})",
                                   R"({"Turn":1.})",
                                   R"({"IsOpen":1})",
                                   R"({"Name":"a)",
                                   "{\"Name\":\"a\nb\"}",
                                   R"({"Name":"\x"})",
                                   R"({"Name":"\ud83d"})",
                                   R"({"Name":"\u12"})",
                                   R"({"Tiles":[1 2]})",
                                   R"({"Tiles":[1,]})",
                                   R"({"Else":truth})",
                                   deep.c_str()}) {
        const Result<Camp> camp = ReadJson<Camp>(text, 1000);
        EXPECT_FALSE(camp) << text;
        EXPECT_FALSE(camp.Why().empty()) << text;
    }
    EXPECT_EQ(ReadJson<Camp>(R"({"Around":[{}, {"Kind":200}]})", 100).Why(), "Around.1.Kind: number out of range");
    std::string wide = "{";
    for (int i = 0; i < 1000; ++i)
        wide += "\"" + std::to_string(i) + "\":0,";
    EXPECT_EQ(ReadJson<Camp>(wide + "\"X\":0}", 20000).Why(), "too many keys");
}

TEST(Json, FieldsTellNamesAndHiddenMarks)
{
    Camp camp;
    std::string seen;
    Camp::Fields::VisitAll(camp, [&](std::string_view name, auto&, bool isHidden) {
        seen.append(isHidden ? "-" : "").append(name).append(" ");
    });
    EXPECT_EQ(seen, "-X Kind Name Id Turn IsOpen Around Tiles ");
}

TEST(Json, SurvivesDamagedTexts)
{
    const std::string whole = R"({"X":-7,"Name":"\"\u00d6\ud83d\ude00\n","Id":18,"Turn":0.1e-3,"IsOpen":false,)"
                              R"("Around":[{"X":2,"Kind":3}],"Tiles":[512,65535],"Else":[null,{"a":[true]}]})";
    ASSERT_TRUE(ReadJson<Camp>(whole, 1000));
    constexpr std::string_view Marks = "\"\\{}[]:,0e-.ut\xC3";
    SeededRandom random(1);
    const auto pick = [&random](std::size_t count) { return static_cast<std::size_t>(random.NextInt()) % count; };
    for (int run = 0; run < 20000; ++run) {
        std::string damaged = whole.substr(0, pick(whole.size() + 1));
        for (int hits = static_cast<int>(pick(4)); hits > 0 && !damaged.empty(); --hits)
            damaged[pick(damaged.size())] = Marks[pick(Marks.size())];
        if (const Result<Camp> read = ReadJson<Camp>(damaged, 1000))
            EXPECT_EQ(*ReadJson<Camp>(WriteJson(*read), 1000), *read) << damaged;
    }
}
