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
std::map<std::int64_t, std::uint64_t> ReadHashes(const std::string& name)
{
    std::map<std::int64_t, std::uint64_t> hashes;
    std::istringstream lines(ReadFixture(name + "/hashes.txt"));
    std::string word;
    for (std::int64_t frame = 0; lines >> word >> frame;)
        lines >> std::hex >> hashes[frame] >> std::dec;
    return hashes;
}

// Plays until a nexus falls, and shows every event. Expects the recorded states; the last is the end.
template <class Look>
void ExpectToGoAsRecorded(const std::string& name, Look look)
{
    const std::map<std::int64_t, std::uint64_t> hashes = ReadHashes(name);
    ASSERT_FALSE(hashes.empty());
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
    ExpectToGoAsRecorded("duel", [&](std::int64_t frame, const SimEvent& event) {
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
    ExpectToGoAsRecorded("alliance", [&](std::int64_t, const SimEvent&) { ++events; });
    EXPECT_EQ(events, 9744);
}

// Two computer opponents with the same recipe: all their tasks but one come up, and so does what their level scripts.
// Since opponents don't wait for an army while no tower fits anywhere, this one is recorded from this code alone.
TEST(RecordedBattle, TheOpponentsGoAsTheyAlwaysWent)
{
    int events = 0;
    ExpectToGoAsRecorded("opponents", [&](std::int64_t, const SimEvent&) { ++events; });
    EXPECT_EQ(events, 1982);
}
