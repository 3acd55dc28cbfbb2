#include "sim/units/Battlefield.h"

#include "sim/systems/SlugSpacingSystem.h"

#include <random>

using namespace QvSim;

class SlugSpacingTest : public Battlefield
{
protected:
    // The rule for one meeting, with every pair of slugs looked at and no short cut.
    static void Meet(UnitAgent& a, UnitAgent& b)
    {
        const Fixed distance = SquareRoot(SquaredDistance(a.Position, b.Position));
        const Fixed reach = a.CollisionRadius + b.CollisionRadius;
        if (distance > reach)
            return;
        const Fixed massA = 1 + a.CollisionRadius;
        const Fixed massB = 1 + b.CollisionRadius;
        const FixedVector2 n = Normalized(b.Position - a.Position);
        const FixedVector2 w = b.Movement.CurrentVelocity - a.Movement.CurrentVelocity;
        const FixedVector2 f = ((n * 2) * Dot(w, n)) / (massA + massB);
        const FixedVector2 c = n * (reach - distance);
        a.Movement.Push(f / massA);
        b.Movement.Push((f * -1) / massB);
        a.Position -= c / massA;
        b.Position += c / massB;
    }
};

TEST_F(SlugSpacingTest, MovesOverlappingSlugsApart)
{
    Start();
    UnitAgent& a = Guard(*Left, 10, 6);
    UnitAgent& b = Guard(*Left, 10.6, 6);
    SlugSpacingSystem(World()).Update(FrameSeconds, 1);
    const Fixed shift = Fixed(0.2) / (1 + Kind->CollisionRadius);
    EXPECT_LT(Abs(a.Position.X - (10 - shift)), Fixed(0.001));
    EXPECT_LT(Abs(b.Position.X - (Fixed(10.6) + shift)), Fixed(0.001));
}

TEST_F(SlugSpacingTest, AgreesWithThePlainRuleInACrowd)
{
    Start();
    Fighter big;
    big.CollisionRadius = Fixed(0.7);
    std::mt19937 random(3);
    const auto anywhere = [&random](int limit) { return Fixed::FromRaw(static_cast<int>(random() % (limit << 16))); };
    UnitGroup& group = Group(*Left, 0);
    for (int i = 0; i < 200; ++i)
        Spawn(*Left, group, i % 3 ? *Kind : big);

    const auto scatter = [&](unsigned seed) {
        random.seed(seed);
        for (UnitAgent* slug : group.Members()) {
            slug->Position = {anywhere(16), anywhere(9)};
            slug->Movement.CurrentVelocity = {anywhere(4) - 2, anywhere(4) - 2};
        }
    };
    for (unsigned seed = 0; seed < 20; ++seed) {
        scatter(seed);
        for (UnitAgent& a : World().Managers.Units->ActiveSlugs())
            for (UnitAgent& b : World().Managers.Units->ActiveSlugs())
                if (&a != &b)
                    Meet(a, b);
        std::vector<std::pair<FixedVector2, FixedVector2>> expected;
        for (const UnitAgent* slug : group.Members())
            expected.emplace_back(slug->Position, slug->Movement.CurrentVelocity);

        scatter(seed);
        SlugSpacingSystem(World()).Update(FrameSeconds, 1);
        for (std::size_t i = 0; i < expected.size(); ++i)
            ASSERT_EQ(std::pair(group.Members()[i]->Position, group.Members()[i]->Movement.CurrentVelocity),
                      expected[i])
                << "seed " << seed << ", slug " << i;
    }
}
