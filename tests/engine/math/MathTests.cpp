/*
 * Checks rotations, vectors, matrices, rays and colours against results worked out by hand.
 * Rotated and transformed points are compared through IsNear, as rounding makes them inexact,
 * while the numbers for ray hits are chosen to come out exactly and are compared as they are.
 */
#include "engine/math/Box.h"
#include "engine/math/Color.h"
#include "engine/math/Matrix4.h"
#include "engine/math/Plane.h"
#include "engine/math/Rectangle.h"
#include <gtest/gtest.h>

static void PrintTo(const Vector3& vector, std::ostream* out)
{
    *out << "(" << vector.X << ", " << vector.Y << ", " << vector.Z << ")";
}

static bool IsNear(const Vector3& a, const Vector3& b)
{
    return Distance(a, b) < 0.001f;
}

TEST(Rotation, TurnsTheLeftHandedWay)
{
    struct Case {
        Vector3 Angles, From, To;
    };
    // The last case fixes the order: the turn about X takes up to forward, and the one about Y
    // then takes forward to the right. The other way round it would end at {0, 0, 1}.
    for (const Case& c : {Case{{0, 90, 0}, {0, 0, 1}, {1, 0, 0}}, Case{{90, 0, 0}, {0, 1, 0}, {0, 0, 1}},
                          Case{{0, 0, 90}, {1, 0, 0}, {0, 1, 0}}, Case{{90, 90, 0}, {0, 1, 0}, {1, 0, 0}}})
        EXPECT_TRUE(IsNear(Quaternion::Euler(c.Angles) * c.From, c.To)) << c.Angles.X << " " << c.Angles.Y;
}

TEST(Rotation, ReadsBackAsAnglesFrom0ToBelow360)
{
    struct Case {
        Vector3 Given, Read;
    };
    // With 90 degrees about X, turns about Y and Z have the same effect, so the reading has to
    // choose; it puts the whole 40 into Y.
    for (const Case& c : {Case{{10, 20, 30}, {10, 20, 30}}, Case{{-10, -20, -30}, {350, 340, 330}},
                          Case{{0, 360, 0}, {0, 0, 0}}, Case{{90, 40, 0}, {90, 40, 0}}})
        EXPECT_TRUE(IsNear(Quaternion::Euler(c.Given).EulerAngles(), c.Read))
            << testing::PrintToString(Quaternion::Euler(c.Given).EulerAngles());
}

TEST(Rotation, LooksAlongForwardWithTheTopUp)
{
    for (Vector3 forward : {Vector3{1, -1, 1}, {-3, 0, -1}, {0, 0, -1}, {0, -1, 0}, {0, 1, 0}}) {
        Quaternion look = Quaternion::Look(forward);
        EXPECT_TRUE(IsNear(look * Vector3{0, 0, 1}, Normalized(forward)));
        // When looking straight up or down the top lies level, so its Y may be 0 but, apart from
        // rounding, not below.
        EXPECT_GE((look * Vector3{0, 1, 0}).Y, -0.001f);
        EXPECT_NEAR((look * Vector3{1, 0, 0}).Y, 0, 0.001f);
    }
    EXPECT_EQ(Quaternion::Look({}), Quaternion());
}

TEST(Vectors, TreatTheTiniestOnesAsNothing)
{
    EXPECT_EQ(Normalized(Vector3{0.00001f, 0, 0}).X, 0);
    EXPECT_EQ(Normalized(Vector3{0.0001f, 0, 0}).X, 1);
    EXPECT_EQ(Vector3(1, 2, 3), Vector3(1.000005f, 2, 3));
    EXPECT_FALSE(Vector3(1, 2, 3) == Vector3(1.00005f, 2, 3));
}

TEST(Matrix, ItsInverseLeadsBack)
{
    // The uneven, partly negative scale with a turned child below it skews and mirrors the matrix,
    // so the inverse has more to undo than a move and a turn.
    Matrix4 placement = Matrix4::Placement({3, -2, 8}, Quaternion::Euler(20, 130, 70), {2, 0.5f, -3});
    Matrix4 child = placement * Matrix4::Placement({1, 1, 1}, Quaternion::Euler(0, 45, 0));
    EXPECT_TRUE(IsNear(child.Point({0, 0, 0}), placement.Point({1, 1, 1})));
    EXPECT_TRUE(IsNear(child.Inverse().Point(child.Point({4, 5, 6})), {4, 5, 6}));
}

TEST(Ray, HitsPlanesAndBoxesOnlyAhead)
{
    struct Case {
        Ray From;
        std::optional<float> Ground, Block;
    };
    Box box{{-1, 0, 4}, {1, 2, 6}};
    // The top of the box is at y = 2, so a ray from 5 downwards hits it after 3. One that starts
    // on the plane or inside the box hits nothing.
    for (const Case& c : {Case{{{0, 5, 5}, {0, -1, 0}}, 5, 3}, Case{{{0, 5, 5}, {0, 1, 0}}, {}, {}},
                          Case{{{0, 1, 0}, {0, 0, 1}}, {}, 4}, Case{{{0, 0, 0}, {0, -1, 0}}, {}, {}},
                          Case{{{3, 1, 0}, {0, 0, 1}}, {}, {}}, Case{{{0, 1, 5}, {0, 0, 1}}, {}, {}}}) {
        EXPECT_EQ(Plane::Ground().Hit(c.From), c.Ground);
        EXPECT_EQ(box.Hit(c.From), c.Block);
    }
    EXPECT_EQ(box.Nearest({5, 1, 5}), Vector3(1, 1, 5));
    EXPECT_EQ(box.Nearest({0, 1, 5}), Vector3(0, 1, 5));
}

TEST(Colors, AreReadFromNamesAndDigits)
{
    EXPECT_EQ(Color::Parse("red"), Color(1, 0, 0));
    EXPECT_EQ(Color::Parse("#00FF00"), Color(0, 1, 0));
    EXPECT_EQ(Color::Parse("#0000ff00"), Color(0, 0, 1, 0));
    // The last one has the right length, and a number parser that accepts a sign would take it.
    for (const char* wrong : {"", "#", "#12345", "#12345g", "reddish", "#-12345"})
        EXPECT_FALSE(Color::Parse(wrong)) << wrong;
}
