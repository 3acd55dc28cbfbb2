/*
 * Computes roots, angles and lengths for fixed-point numbers in whole-number arithmetic, apart
 * from one IEEE square root, so that devices agree on each bit. Cosine reads a table in quarter
 * degrees, and Sine and Rotated build on it. ArcTangent turns a vector by shifts and additions;
 * ArcSine, ArcCosine and AngleBetween end up there. Intermediate values are widened to 64 bits and
 * rounded on the way back to 16 bits behind the point.
 */
#include "base/Fixed.h"

#include "base/FixedVector2.h"

#include <cmath>
#include <stdexcept>

namespace
{

// round(sin(i / 4 degrees) * 65536) for 0 to 90 degrees.
constexpr std::int32_t SineTable[361] = {
    0,     286,   572,   858,   1144,  1430,  1716,  2001,  2287,  2573,  2859,  3144,  3430,  3715,  4001,  4286,
    4572,  4857,  5142,  5427,  5712,  5997,  6281,  6566,  6850,  7135,  7419,  7703,  7987,  8271,  8554,  8838,
    9121,  9404,  9687,  9970,  10252, 10534, 10817, 11098, 11380, 11662, 11943, 12224, 12505, 12785, 13066, 13346,
    13626, 13905, 14185, 14464, 14742, 15021, 15299, 15577, 15855, 16132, 16409, 16686, 16962, 17238, 17514, 17789,
    18064, 18339, 18613, 18887, 19161, 19434, 19707, 19980, 20252, 20524, 20795, 21066, 21336, 21607, 21876, 22146,
    22415, 22683, 22951, 23219, 23486, 23753, 24019, 24285, 24550, 24815, 25080, 25343, 25607, 25870, 26132, 26394,
    26656, 26917, 27177, 27437, 27697, 27956, 28214, 28472, 28729, 28986, 29242, 29498, 29753, 30007, 30261, 30515,
    30767, 31019, 31271, 31522, 31772, 32022, 32271, 32520, 32768, 33015, 33262, 33508, 33754, 33998, 34242, 34486,
    34729, 34971, 35212, 35453, 35693, 35933, 36172, 36410, 36647, 36884, 37120, 37355, 37590, 37824, 38057, 38289,
    38521, 38752, 38982, 39212, 39441, 39669, 39896, 40122, 40348, 40573, 40797, 41021, 41243, 41465, 41686, 41906,
    42126, 42344, 42562, 42779, 42995, 43211, 43425, 43639, 43852, 44064, 44275, 44486, 44695, 44904, 45112, 45319,
    45525, 45730, 45935, 46138, 46341, 46543, 46744, 46944, 47143, 47341, 47538, 47735, 47930, 48125, 48318, 48511,
    48703, 48894, 49084, 49273, 49461, 49648, 49834, 50019, 50203, 50387, 50569, 50751, 50931, 51111, 51289, 51467,
    51643, 51819, 51993, 52167, 52339, 52511, 52682, 52851, 53020, 53187, 53354, 53519, 53684, 53847, 54010, 54171,
    54332, 54491, 54650, 54807, 54963, 55118, 55273, 55426, 55578, 55729, 55879, 56028, 56175, 56322, 56468, 56612,
    56756, 56898, 57040, 57180, 57319, 57457, 57594, 57730, 57865, 57999, 58131, 58263, 58393, 58522, 58650, 58777,
    58903, 59028, 59152, 59274, 59396, 59516, 59635, 59753, 59870, 59986, 60100, 60214, 60326, 60437, 60547, 60656,
    60764, 60870, 60976, 61080, 61183, 61285, 61386, 61485, 61584, 61681, 61777, 61872, 61966, 62058, 62149, 62239,
    62328, 62416, 62503, 62588, 62672, 62755, 62837, 62918, 62997, 63075, 63152, 63228, 63303, 63376, 63449, 63520,
    63589, 63658, 63725, 63791, 63856, 63920, 63983, 64044, 64104, 64163, 64220, 64277, 64332, 64386, 64439, 64490,
    64540, 64589, 64637, 64684, 64729, 64773, 64816, 64858, 64898, 64937, 64975, 65012, 65048, 65082, 65115, 65146,
    65177, 65206, 65234, 65261, 65287, 65311, 65334, 65356, 65376, 65396, 65414, 65431, 65446, 65461, 65474, 65485,
    65496, 65505, 65514, 65520, 65526, 65530, 65534, 65535, 65536,
};

// The angles whose tangents are 1, 1/2, 1/4, ..., in degrees with 32 bits behind the point.
constexpr std::int64_t HalvingTangents[] = {
    193273528320, 114096026022, 60285206653, 30601712202, 15360239180, 7687607525, 3844741810,
    1922488225,   961258780,    480631223,   240315841,   120157949,   60078978,   30039490,
    15019745,     7509872,      3754936,     1877468,     938734,      469367,     234684,
    117342,       58671,        29335,       14668,       7334,        3667,       1833,
};

constexpr int QuarterDegreesInTurn = 4 * 360;

// Unfolds the quarter wave of the table into a full turn. Takes 0 to 1440, both included, as
// Cosine also asks for the entry after the last quarter. 240 quarters are 60 degrees:
// SineTable[120] is 32768, or 0.5.
std::int64_t CosineOfQuarterDegrees(int quarters)
{
    if (quarters <= 360)
        return SineTable[360 - quarters];
    if (quarters <= 720)
        return -SineTable[quarters - 360];
    if (quarters <= 1080)
        return -SineTable[1080 - quarters];
    return SineTable[quarters - 1080];
}

// The whole part of the root. IEEE roots are exact for squares below 2^52, so every device agrees.
std::int64_t WholeRoot(std::int64_t square)
{
    return static_cast<std::int64_t>(std::sqrt(static_cast<double>(square)));
}

} // namespace

// Not constexpr, so a constant that is out of range fails to compile instead of throwing at run
// time.
void Fixed::ThrowOverflow()
{
    throw std::overflow_error("Value is too large for a fixed-point number.");
}

std::string Fixed::ToString() const
{
    // Widened before the sign is turned, as the lowest 32-bit value has no positive counterpart.
    const std::int64_t magnitude = _raw < 0 ? -std::int64_t{_raw} : _raw;
    std::string text = (_raw < 0 ? "-" : "") + std::to_string(magnitude >> 16);
    const std::int64_t millionths = ((magnitude & 0xFFFF) * 1000000 + 32768) >> 16;
    if (millionths == 0)
        return text;
    // The added million keeps the leading zeros: 0.0625 gives 62500 millionths, then "1062500",
    // ".062500" and at last ".0625".
    std::string digits = std::to_string(1000000 + millionths);
    digits[0] = '.';
    return text + digits.substr(0, digits.find_last_not_of('0') + 1);
}

Fixed SquareRoot(Fixed value)
{
    if (value < 0)
        throw std::domain_error("The square root of a negative number was asked for.");
    // Shifting by 18 rather than 16 makes the root twice the raw result, and that extra bit rounds
    // it. For 2 the root is 185363, which becomes 92682, or about 1.41421. The shifted value stays
    // below 2^49, within the exact range of WholeRoot.
    return Fixed::FromRaw(static_cast<std::int32_t>((WholeRoot(std::int64_t{value.Raw()} << 18) + 1) >> 1));
}

Fixed Cosine(Fixed angle)
{
    // The cosine is the same for an angle and its negative, so the sign can go.
    const std::int64_t magnitude = angle.Raw() < 0 ? -std::int64_t{angle.Raw()} : angle.Raw();
    // A raw step is 1/65536 degree, so 14 bits down lie the quarter degrees; those 14 bits weigh
    // the two neighbouring entries. 60.125 degrees is quarter 240 with weight 8192, halfway
    // between 32768 and 32520: 32644.
    const int quarters = static_cast<int>((magnitude >> 14) % QuarterDegreesInTurn);
    const std::int64_t weight = magnitude & 0x3FFF;
    const std::int64_t sum =
        CosineOfQuarterDegrees(quarters) * (16384 - weight) + CosineOfQuarterDegrees(quarters + 1) * weight;
    return Fixed::FromRaw(static_cast<std::int32_t>((sum + 8192) >> 14));
}

Fixed Sine(Fixed angle)
{
    return Cosine(angle - 90);
}

// Turns the vector onto the x axis in ever smaller steps and adds the steps up.
Fixed ArcTangent(Fixed y, Fixed x)
{
    if (x == 0 && y == 0)
        return 0;
    // The 28 extra bits keep precision through the shifts. Inputs stay within 2^59, and the turns
    // stretch the vector by only about 1.65, so 64 bits suffice.
    std::int64_t along = std::int64_t{x.Raw()} * (1 << 28);
    std::int64_t across = std::int64_t{y.Raw()} * (1 << 28);
    std::int64_t angle = 0;
    // The steps together reach just under 100 degrees either way, so a vector pointing left is
    // first turned by half a circle. The sign of y picks the direction that keeps the result
    // within -180 to 180.
    if (along < 0) {
        along = -along;
        across = -across;
        angle = (y < 0 ? -180 : 180) * (std::int64_t{1} << 32);
    }
    int step = 0;
    for (const std::int64_t turn : HalvingTangents) {
        // Both parts must be computed from the vector as it was before this step.
        const std::int64_t alongBefore = along;
        // Each step turns towards the x axis by the angle whose tangent is 1/2^step, which needs
        // only shifts. The vector grows longer, but only its direction counts.
        if (across > 0) {
            along += across >> step;
            across -= alongBefore >> step;
            angle += turn;
        } else {
            along -= across >> step;
            across += alongBefore >> step;
            angle -= turn;
        }
        ++step;
    }
    return Fixed::FromRaw(static_cast<std::int32_t>((angle + 32768) >> 16));
}

Fixed ArcSine(Fixed sine)
{
    // Max catches a sine that rounding has pushed just past 1: SquareRoot would throw on the
    // negative product, while 0 leads to about 90 degrees.
    return ArcTangent(sine, SquareRoot(Max((1 - sine) * (1 + sine), 0)));
}
Fixed ArcCosine(Fixed cosine)
{
    return 90 - ArcSine(cosine);
}

Fixed Magnitude(FixedVector2 vector)
{
    const auto square = [](Fixed part) { return static_cast<std::uint64_t>(std::int64_t{part.Raw()} * part.Raw()); };
    // Each square is at most 2^62, so the unsigned sum can't overflow.
    const std::uint64_t sum = square(vector.X) + square(vector.Y);
    // A sum of 2^48 is a length of exactly 256. Below it, the sum shifted by 2 stays under 2^50,
    // where WholeRoot is exact; for (3, 4) the root is 655360, which halves to 327680, or 5.
    if (sum >= std::uint64_t{1} << 48)
        return 256;
    return Fixed::FromRaw(static_cast<std::int32_t>((WholeRoot(static_cast<std::int64_t>(sum << 2)) + 1) >> 1));
}

Fixed Distance(FixedVector2 a, FixedVector2 b)
{
    const Fixed square = SquaredDistance(a, b);
    return SquareRoot(square < 0 ? Fixed::Max() : square); // one that wrapped is far, not impossible
}

FixedVector2 Normalized(FixedVector2 vector)
{
    return vector == FixedVector2{} ? vector : vector / Magnitude(vector);
}

FixedVector2 Rotated(FixedVector2 vector, Fixed angle)
{
    const Fixed cosine = Cosine(angle);
    const Fixed sine = Sine(angle);
    // A positive angle turns x towards y: (1, 0) by 90 degrees becomes (0, 1).
    return {cosine * vector.X - sine * vector.Y, sine * vector.X + cosine * vector.Y};
}

Fixed AngleBetween(FixedVector2 unitA, FixedVector2 unitB)
{
    // Holds for vectors of length 1 only, as the dot product is taken for the cosine. The result
    // runs from 0 to 180.
    return ArcCosine(Dot(unitA, unitB));
}
