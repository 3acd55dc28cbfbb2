/*
 * Compares the places that two formations work out with lists written by hand. LinesFormation puts
 * its lines on a path, Formation gives offsets around a centre.
 */
#include "sim/pathing/NavPath.h"
#include "spare/sim/Formation.h"
#include "spare/sim/LinesFormation.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
FixedVector2 At(double x, double y)
{
    return {Fixed(x), Fixed(y)};
}
} // namespace

TEST(LinesFormation, StandsThreeAbreastAlongThePath)
{
    Nav::NavPath path;
    path.PopulateDirect({0, 5}, {8, 5});
    Nav::LinesFormation formation;
    // The front line stands 5 along the path, at x = 5, with its middle on the path at y = 5. The
    // fourth to sixth places form the next line, 1 behind.
    formation.Recalculate(&path, 5, 6);
    const std::vector<FixedVector2> twoLines{At(5, 6), At(5, 5), At(5, 4), At(4, 6), At(4, 5), At(4, 4)};
    EXPECT_EQ(formation.WorldPositions(), twoLines);

    formation.Recalculate(nullptr, 0, 5); // the lines stay, the last closes up
    EXPECT_EQ(formation.WorldPositions(),
              (std::vector<FixedVector2>{At(5, 6), At(5, 5), At(5, 4), At(4, 5.5), At(4, 4.5)}));
    formation.Recalculate(&path, 5, 0);
    EXPECT_TRUE(formation.WorldPositions().empty());
}

TEST(Formation, CentresItsRowsAndTurnsThem)
{
    Formation formation;
    formation.Recalculate({0, 1}, 5);
    EXPECT_EQ(formation.NumWide(), 3);
    EXPECT_EQ(formation.NumDeep(), 2);
    const std::vector<FixedVector2> ahead{At(-1, 0.5), At(0, 0.5), At(1, 0.5), At(-0.5, -0.5), At(0.5, -0.5)};
    // Turning may round, so the offsets are compared with a tolerance. A failed ASSERT_EQ leaves
    // this lambda before the loop could index past the end.
    const auto expectNear = [&](const std::vector<FixedVector2>& expected) {
        ASSERT_EQ(formation.LocalOffsets().size(), expected.size());
        for (std::size_t i = 0; i < expected.size(); ++i)
            EXPECT_LT(ManhattanDistance(formation.LocalOffsets()[i], expected[i]), Fixed(0.001)) << i;
    };
    expectNear(ahead);
    // The turn maps (x, y) to (y, -x): the front left place (-1, 0.5) becomes (0.5, 1).
    formation.Recalculate({1, 0}, 5);
    expectNear({At(0.5, 1), At(0.5, 0), At(0.5, -1), At(-0.5, 0.5), At(-0.5, -0.5)});
}
