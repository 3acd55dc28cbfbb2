#include "base/Fixed.h"
#include "base/FixedVector2.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace
{

TEST(Fixed, RoundsProductsAndQuotientsToTheNearestStep)
{
    struct Case {
        double A, B;
        int ProductRaw, QuotientRaw;
    };
    for (Case c : {Case{0.5, 3, 98304, 10923}, Case{-0.5, 3, -98304, -10922}, Case{0.1, 0.1, 655, 65536},
                   Case{7, 0, 0, 0}, Case{-7, 0, 0, 0}}) {
        EXPECT_EQ((Fixed(c.A) * Fixed(c.B)).Raw(), c.ProductRaw) << c.A << " * " << c.B;
        EXPECT_EQ((Fixed(c.A) / Fixed(c.B)).Raw(), c.QuotientRaw) << c.A << " / " << c.B;
    }
}

TEST(Fixed, WrapsSumsInsteadOfOverflowing)
{
    EXPECT_EQ((Fixed::Max() + Fixed::FromRaw(1)).Raw(), std::numeric_limits<std::int32_t>::min());
    EXPECT_EQ((Fixed(-32768) - Fixed::FromRaw(1)).Raw(), std::numeric_limits<std::int32_t>::max());
}

TEST(Fixed, ConvertsFromDesignNumbersAndToWholeOnes)
{
    EXPECT_EQ(Fixed(0.05).Raw(), 3277);
    EXPECT_EQ(Fixed(0.6f).Raw(), 39322);
    EXPECT_EQ(Fixed(-0.5).Raw(), -32768);
    EXPECT_THROW(Fixed(3e9), std::overflow_error);
    EXPECT_THROW(Fixed(std::nan("")), std::overflow_error);
    EXPECT_EQ(Fixed(-2.75).ToInt(), -2);
    EXPECT_EQ(Fixed(2.75).ToInt(), 2);
    EXPECT_EQ(Round(Fixed(-2.5)), -2);
}

TEST(Fixed, ReadsAsShortDecimalText)
{
    struct Case {
        Fixed Value;
        const char* Text;
    };
    for (Case c : {Case{0, "0"}, Case{-3, "-3"}, Case{Fixed(2.5), "2.5"}, Case{Fixed::FromRaw(1), "0.000015"},
                   Case{Fixed::FromRaw(-65537), "-1.000015"}, Case{Fixed::FromRaw(INT32_MIN), "-32768"}})
        EXPECT_EQ(c.Value.ToString(), c.Text);
}

// The slow form by which the roots are defined.
std::int64_t RootByIteration(std::int64_t square)
{
    std::int64_t root = 1 << 25;
    for (std::int64_t next; root > 0 && (next = (square / root + root) / 2) < root;)
        root = next;
    return (root + 1) >> 1;
}

TEST(Fixed, TakesRootsExactly)
{
    for (std::int64_t raw = 0; raw <= INT32_MAX; raw += raw / 1000 + 1)
        ASSERT_EQ(SquareRoot(Fixed::FromRaw(static_cast<std::int32_t>(raw))).Raw(), RootByIteration(raw << 18)) << raw;
    EXPECT_THROW(SquareRoot(-1), std::domain_error);
    for (int x = 1; x < 255; x += 7)
        for (int y = 0; y < 255; y += 5) {
            const FixedVector2 vector{Fixed(x / 1.7), Fixed(-y / 1.3)};
            const std::int64_t sum =
                std::int64_t{vector.X.Raw()} * vector.X.Raw() + std::int64_t{vector.Y.Raw()} * vector.Y.Raw();
            ASSERT_EQ(Magnitude(vector).Raw(), RootByIteration(sum << 2));
        }
    EXPECT_EQ(Magnitude({30000, 30000}), 256);
    EXPECT_GT(Distance({0, 0}, {0, 200}), 181) << "its square is beyond what a number holds";
    EXPECT_EQ(Normalized({}), FixedVector2());
}

TEST(Fixed, TurnsVectorsAndFindsTheirAngles)
{
    for (int degrees = -720; degrees <= 720; degrees += 7) {
        const double radians = degrees * 3.14159265358979 / 180;
        EXPECT_NEAR(Cosine(degrees).ToDouble(), std::cos(radians), 3e-5) << degrees;
        EXPECT_NEAR(Sine(degrees).ToDouble(), std::sin(radians), 3e-5) << degrees;
    }
    EXPECT_EQ(Rotated({1, 0}, 90), (FixedVector2{0, 1}));
    for (int x = -3; x <= 3; ++x)
        for (int y = -3; y <= 3; ++y) {
            const double expected = std::atan2(y, x) * 180 / 3.14159265358979;
            EXPECT_NEAR(ArcTangent(y, x).ToDouble(), expected, 2e-4) << x << "," << y;
        }
    EXPECT_NEAR(AngleBetween({1, 0}, {0, -1}).ToDouble(), 90, 1e-3);
    EXPECT_NEAR(ArcSine(Fixed(0.5)).ToDouble(), 30, 1e-3);
}

} // namespace
