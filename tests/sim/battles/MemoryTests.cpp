/*
 * Plays the duel to its end and reads the running count MemoryMade around each frame, so that a
 * failure lists the frames that made memory and how much the count grew.
 */
#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/CountedMemory.h"
#include "sim/battles/Fixture.h"

#include <gtest/gtest.h>

// A phone that makes memory in the middle of a fight stutters.
TEST(Battle, MakesNoMemoryWhileFramesRun)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(ReadBattle("duel"), content, {});
    std::map<std::int64_t, std::int64_t> madeInFrame;
    while (!battle.IsOver()) {
        // Taken anew for each frame, so what the map itself makes below is not counted.
        const std::int64_t before = MemoryMade;
        battle.PlayFrame();
        const std::int64_t made = MemoryMade - before;
        if (made > 0)
            madeInFrame[battle.Frame] = made;
    }
    EXPECT_EQ(madeInFrame, (std::map<std::int64_t, std::int64_t>{}));
}
