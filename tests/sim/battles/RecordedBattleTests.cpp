#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/EventText.h"
#include "sim/battles/Fixture.h"
#include "sim/battles/StateHash.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Whole battles, as they went when they were recorded. When a rule is changed on purpose, they are recorded anew: see
// docs/battle-files.md.
namespace
{
struct Recording {
    std::map<std::int64_t, std::uint64_t> Hashes; // of the state after a frame; the last is the end
    int Events = 0;

    explicit Recording(const std::string& name)
    {
        std::istringstream lines(ReadFixture(name + "/hashes.txt"));
        std::string word;
        for (std::int64_t number = 0; lines >> word >> number;)
            if (word == "events")
                Events = static_cast<int>(number);
            else
                lines >> std::hex >> Hashes[number] >> std::dec;
    }
};

// Plays until a nexus falls, and shows every event.
template <class Look>
void ExpectToGoAsRecorded(const std::string& name, Look look)
{
    const Recording recording(name);
    ASSERT_FALSE(recording.Hashes.empty());
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    Battle battle(ReadBattle(name), content, {});
    int events = 0;
    while (true) {
        for (const SimEvent* event : battle.World().Events.AllEvents()) {
            ++events;
            ASSERT_NO_FATAL_FAILURE(look(battle.Frame, *event));
        }
        if (const auto hash = recording.Hashes.find(battle.Frame); hash != recording.Hashes.end())
            ASSERT_EQ(StateHash(battle.World()), hash->second)
                << "after frame " << battle.Frame << ", now " << std::hex << StateHash(battle.World());
        if (battle.IsOver())
            break;
        battle.PlayFrame();
    }
    EXPECT_EQ(battle.Frame, recording.Hashes.rbegin()->first);
    EXPECT_EQ(events, recording.Events);
}

void LookAway(std::int64_t, const SimEvent&) {}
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
    ExpectToGoAsRecorded("alliance", LookAway);
}

// Two computer opponents with the same recipe: all their tasks but one come up, and so does what their level scripts.
TEST(RecordedBattle, TheOpponentsGoAsTheyAlwaysWent)
{
    ExpectToGoAsRecorded("opponents", LookAway);
}
