#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/EventText.h"
#include "sim/battles/StateHash.h"

#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <sstream>

using namespace QvSim;

namespace
{
std::string ReadFixture(const std::string& name)
{
    const auto folder = std::filesystem::path(__FILE__).parent_path() / "../../battles/duel";
    std::ifstream file(folder / name, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

Battle MakeDuel()
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const std::string text = ReadFixture("battle.json");
    const Result<BattleFile> file = ReadJson<BattleFile>(text, text.size());
    if (!file)
        throw std::runtime_error(file.Why());
    return Battle(*file, content, {});
}
} // namespace

// A whole battle that an independent model of the rules played with the same orders: every event and every state agree.
// When a rule is changed on purpose, the files beside the battle are made anew with the battle tool.
TEST(Duel, GoesAsItAlwaysWent)
{
    const std::map<std::int64_t, std::uint64_t> hashes{
        {50, 0x6574b9d9f4009442},  {100, 0xbbc9e6aec45f3982}, {150, 0x5696ccf1df73622f},
        {200, 0x07b4aecaade20109}, {250, 0xeab0c61dc89ca022}, {300, 0x267dc44c6dda88e1},
        {350, 0x5c8402167defb0ab}, {400, 0x41a411409b4b0592}, {426, 0xff5ac7c1121c77f8},
    };
    std::istringstream expected(ReadFixture("events.txt"));
    Battle battle = MakeDuel();
    while (true) {
        for (const SimEvent* event : battle.World().Events.AllEvents()) {
            std::string line;
            std::getline(expected, line);
            ASSERT_EQ(std::to_string(battle.Frame) + ' ' + EventText(*event), line);
        }
        if (const auto hash = hashes.find(battle.Frame); hash != hashes.end())
            ASSERT_EQ(StateHash(battle.World()), hash->second) << "after frame " << battle.Frame;
        if (battle.IsOver())
            break;
        battle.PlayFrame();
    }
    EXPECT_EQ(battle.Frame, 426);
    EXPECT_EQ(expected.peek(), std::istringstream::traits_type::eof());
}
