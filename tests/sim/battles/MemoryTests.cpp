#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/Fixture.h"

#include <atomic>
#include <cstdlib>
#include <gtest/gtest.h>
#include <new>

namespace
{
std::atomic<int> memoryMade = 0;
}

void* operator new(std::size_t size)
{
    ++memoryMade;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept
{
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept
{
    std::free(memory);
}

// A phone that makes memory in the middle of a fight stutters. To find the place that does, stop a debugger in
// `operator new` above during a frame.
TEST(Battle, MakesNoMemoryWhileFramesRun)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(ReadBattle("duel"), content, {});
    std::map<std::int64_t, int> madeInFrame;
    while (!battle.IsOver()) {
        const int before = memoryMade;
        battle.PlayFrame();
        const int made = memoryMade - before;
        if (made > 0)
            madeInFrame[battle.Frame] = made;
    }
    EXPECT_EQ(madeInFrame, (std::map<std::int64_t, int>{}));
}
