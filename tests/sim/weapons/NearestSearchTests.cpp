#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/weapons/Arsenal.h"

using namespace QvSim;

class NearestSearchTest : public Arsenal
{
};

TEST_F(NearestSearchTest, FindsTheSameWhilePositionsAreHeld)
{
    Start();
    for (int i = 0; i < 60; ++i) // some stand at the same distance: the first of them counts
        PutDummy(i % 3 ? *Left : *Right, i * 7 % 13 + 10, i * 5 % 11);
    GameQuerier& querier = *World().Querier;
    const auto findAll = [&] {
        std::vector<const UnitAgent*> found;
        for (const double range : {0.0, 1.0, 2.5, 30.0})
            for (const TeamNumber team : {1, 2})
                for (int x = 8; x < 26; ++x)
                    found.push_back(
                        querier.Units.TryGetNearestUnit({x, 5}, FactionSpecifier::EnemiesOf(team), Fixed(range)));
        return found;
    };
    const auto expected = findAll();
    querier.Units.HoldPositions();
    EXPECT_EQ(findAll(), expected);
}
