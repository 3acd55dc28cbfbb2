#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/EventText.h"
#include "sim/battles/Fixture.h"
#include "sim/battles/StateHash.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Whole battles that an independent model of the rules played with the same orders: the two agreed on every event and
// every state. When a rule is changed on purpose, what stands here is made anew with the battle tool.
namespace
{
// Plays until a nexus falls, and shows every event. Expects the state after these frames; the last is the end.
template <class Look>
void ExpectToGoAs(const std::map<std::int64_t, std::uint64_t>& hashes, const std::string& name, Look look)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    Battle battle(ReadBattle(name), content, {});
    while (true) {
        for (const SimEvent* event : battle.World().Events.AllEvents())
            ASSERT_NO_FATAL_FAILURE(look(battle.Frame, *event));
        if (const auto hash = hashes.find(battle.Frame); hash != hashes.end())
            ASSERT_EQ(StateHash(battle.World()), hash->second)
                << "after frame " << battle.Frame << ", now " << std::hex << StateHash(battle.World());
        if (battle.IsOver())
            break;
        battle.PlayFrame();
    }
    EXPECT_EQ(battle.Frame, hashes.rbegin()->first);
}
} // namespace

TEST(RecordedBattle, TheDuelGoesAsItAlwaysWent)
{
    std::istringstream expected(ReadFixture("duel/events.txt"));
    ExpectToGoAs(
        {
            {50, 0x6574b9d9f4009442},
            {100, 0xbbc9e6aec45f3982},
            {150, 0x5696ccf1df73622f},
            {200, 0x07b4aecaade20109},
            {250, 0xeab0c61dc89ca022},
            {300, 0x267dc44c6dda88e1},
            {350, 0x5c8402167defb0ab},
            {400, 0x41a411409b4b0592},
            {426, 0xff5ac7c1121c77f8},
        },
        "duel", [&](std::int64_t frame, const SimEvent& event) {
            std::string line;
            std::getline(expected, line);
            ASSERT_EQ(std::to_string(frame) + ' ' + EventText(event), line);
        });
    EXPECT_EQ(expected.peek(), std::istringstream::traits_type::eof());
}

// Two allied teams against a team of two players: healing, blasts, smoke, kidnapped slugs, patrols, guards, a giant,
// towers on a friend's land, and orders that are refused.
TEST(RecordedBattle, TheAllianceGoesAsItAlwaysWent)
{
    int events = 0;
    ExpectToGoAs(
        {
            {50, 0xac62b50c0523a020},
            {100, 0xe3331e5931dc1720},
            {150, 0xab9d384de58461c3},
            {200, 0xabfcd014b22b31c7},
            {250, 0xb02bcea76b4fee53},
            {300, 0xb94b13409b37b877},
            {350, 0x7ab82cbd8f944558},
            {400, 0xf86b83eafb917184},
            {450, 0x7808b8249947a11f},
            {500, 0x888029cc96747e9f},
            {515, 0xcf4349547e7f3832},
        },
        "alliance", [&](std::int64_t, const SimEvent&) { ++events; });
    EXPECT_EQ(events, 9744);
}

// Two computer opponents with the same recipe: all their tasks but one come up, and so does what their level scripts.
// Since opponents don't wait for an army while no tower fits anywhere, this one is recorded from this code alone.
TEST(RecordedBattle, TheOpponentsGoAsTheyAlwaysWent)
{
    int events = 0;
    ExpectToGoAs(
        {
            {100, 0xbe37fee40ee78529},
            {200, 0xd6f5f9379a9b7098},
            {300, 0x113b5b20035659be},
            {400, 0x64880eb5d2880bac},
            {500, 0xd790234bf365a227},
            {600, 0xd472714f93073c35},
            {700, 0x68e1b422b78687e6},
            {811, 0xce1183ac9226cabd},
        },
        "opponents", [&](std::int64_t, const SimEvent&) { ++events; });
    EXPECT_EQ(events, 1982);
}
