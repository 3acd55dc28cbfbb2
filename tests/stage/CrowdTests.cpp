/*
 * Lets a crowd settle over 30 steps and checks how far its members are shifted aside. A member is
 * seen at Place plus Aside, and distances are divided by the room that should be kept, so 1 means
 * just enough. The checks cover crowding, unequal sizes, the limit on shifting, and obstacles.
 */
#include "stage/crowd/GivingWay.h"

#include <gtest/gtest.h>

using Crowd = std::vector<GivingWay::Somebody>;

namespace
{
constexpr float Farthest = 1;

Vector2 SeenAt(const GivingWay::Somebody& one)
{
    return one.Place + one.Aside;
}

// Of the room that two should have, as little as any two have.
float LeastRoom(const Crowd& crowd)
{
    // Stays at 100 for a crowd of fewer than two.
    float least = 100;
    for (std::size_t i = 0; i < crowd.size(); ++i)
        for (std::size_t j = 0; j < i; ++j)
            least = std::min(least, Magnitude((SeenAt(crowd[i]) - SeenAt(crowd[j])) / GivingWay::Room));
    return least;
}

void Settle(GivingWay& way, Crowd& crowd, float farthest = Farthest,
            std::span<const GivingWay::Obstacle> obstacles = {})
{
    for (int step = 0; step < 30; ++step)
        way.Step(crowd, obstacles, farthest);
}
} // namespace

TEST(GivingWay, PartsThoseWhoStandInOnePlace)
{
    GivingWay way;
    // All five start at the same point, so no direction between them says which way to part.
    Crowd crowd(5);
    Settle(way, crowd);
    EXPECT_GT(LeastRoom(crowd), 0.85f);

    const Crowd before = crowd;
    for (int step = 0; step < 10; ++step)
        way.Step(crowd, {}, Farthest);
    for (std::size_t i = 0; i < crowd.size(); ++i)
        EXPECT_LT(Distance(before[i].Aside, crowd[i].Aside), 0.1f) << "a crowd that rests is still";

    crowd.resize(1);
    Settle(way, crowd);
    EXPECT_LT(Magnitude(crowd[0].Aside), 0.05f) << "it is alone again";
}

TEST(GivingWay, LeavesTheLargeMoreRoom)
{
    GivingWay way;
    Crowd crowd{{{}, {}, 1.8f}, {{0.1f, 0}, {}, 1}};
    Settle(way, crowd);
    EXPECT_GT(LeastRoom(crowd), 1.2f);
    EXPECT_LT(Magnitude(crowd[0].Aside), Magnitude(crowd[1].Aside)) << "the small one goes aside";
}

TEST(GivingWay, ShowsNobodyFarFromWhereItIs)
{
    GivingWay way;
    for (const float farthest : {1.0f, 0.4f}) {
        // Sixty on one spot press outwards, and the limit must still hold; 0.001 allows for
        // rounding.
        Crowd crowd(60);
        Settle(way, crowd, farthest);
        for (const GivingWay::Somebody& one : crowd)
            EXPECT_LE(Magnitude(one.Aside), farthest + 0.001f);
    }
}

TEST(GivingWay, LeavesRoomAroundWhatStandsInTheWay)
{
    GivingWay way;
    const GivingWay::Obstacle tower{{0, 0.7f}, {1.25f, 1.15f}};
    // Measured in the tower's room, the first stands 0.73 from it and the second 0.43, both too
    // near. The third is 2.4 away and must not be moved at all.
    Crowd crowd{{{0.5f, 0}, {}}, {{0, 1.2f}, {}}, {{3, 0}, {}}};
    Settle(way, crowd, Farthest, {&tower, 1});
    for (const GivingWay::Somebody& one : crowd)
        EXPECT_GT(Magnitude((SeenAt(one) - tower.Place) / tower.Room), 0.85f) << one.Place.X;
    EXPECT_EQ(crowd[2].Aside, Vector2()) << "it was never near";
}
