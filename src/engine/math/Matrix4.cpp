/*
 * Builds, chains and inverts the matrices that carry points between spaces. Placement writes
 * scale, turn and move straight into the columns, the product joins two steps into one, and
 * Inverse takes any matrix, not only placements.
 */
#include "engine/math/Matrix4.h"

Matrix4 Matrix4::Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale)
{
    // Each column is where the matrix sends one axis. The axis is scaled before it is turned, so
    // the scale follows the object's own axes and not the world's.
    Vector3 right = rotation * Vector3{scale.X, 0, 0};
    Vector3 up = rotation * Vector3{0, scale.Y, 0};
    Vector3 away = rotation * Vector3{0, 0, scale.Z};
    return {{{right.X, up.X, away.X, position.X},
             {right.Y, up.Y, away.Y, position.Y},
             {right.Z, up.Z, away.Z, position.Z},
             {0, 0, 0, 1}}};
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b)
{
    Matrix4 product;
    for (int row = 0; row < 4; row++)
        for (int column = 0; column < 4; column++)
            product.M[row][column] = a.M[row][0] * b.M[0][column] + a.M[row][1] * b.M[1][column] +
                                     a.M[row][2] * b.M[2][column] + a.M[row][3] * b.M[3][column];
    return product;
}

Matrix4 Matrix4::Inverse() const
{
    // Products of the upper and of the lower two rows, from which all minors are put together.
    const auto& m = M;
    // Determinant of the 2 by 2 block in columns a and b of this row and the next; row is 0 for
    // the s values and 2 for the c values.
    auto minor = [&m](int row, int a, int b) { return m[row][a] * m[row + 1][b] - m[row][b] * m[row + 1][a]; };
    float s0 = minor(0, 0, 1), s1 = minor(0, 0, 2), s2 = minor(0, 0, 3);
    float s3 = minor(0, 1, 2), s4 = minor(0, 1, 3), s5 = minor(0, 2, 3);
    float c0 = minor(2, 0, 1), c1 = minor(2, 0, 2), c2 = minor(2, 0, 3);
    float c3 = minor(2, 1, 2), c4 = minor(2, 1, 3), c5 = minor(2, 2, 3);
    float determinant = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
    // With d at 0 the entries below all become 0 instead of infinite. Only an exact 0 counts as
    // flat: a scale of {2, 2, 0} does, one of {1, 1, 0.001} is still inverted.
    float d = determinant == 0 ? 0 : 1 / determinant;
    return {{{(m[1][1] * c5 - m[1][2] * c4 + m[1][3] * c3) * d, (-m[0][1] * c5 + m[0][2] * c4 - m[0][3] * c3) * d,
              (m[3][1] * s5 - m[3][2] * s4 + m[3][3] * s3) * d, (-m[2][1] * s5 + m[2][2] * s4 - m[2][3] * s3) * d},
             {(-m[1][0] * c5 + m[1][2] * c2 - m[1][3] * c1) * d, (m[0][0] * c5 - m[0][2] * c2 + m[0][3] * c1) * d,
              (-m[3][0] * s5 + m[3][2] * s2 - m[3][3] * s1) * d, (m[2][0] * s5 - m[2][2] * s2 + m[2][3] * s1) * d},
             {(m[1][0] * c4 - m[1][1] * c2 + m[1][3] * c0) * d, (-m[0][0] * c4 + m[0][1] * c2 - m[0][3] * c0) * d,
              (m[3][0] * s4 - m[3][1] * s2 + m[3][3] * s0) * d, (-m[2][0] * s4 + m[2][1] * s2 - m[2][3] * s0) * d},
             {(-m[1][0] * c3 + m[1][1] * c1 - m[1][2] * c0) * d, (m[0][0] * c3 - m[0][1] * c1 + m[0][2] * c0) * d,
              (-m[3][0] * s3 + m[3][1] * s1 - m[3][2] * s0) * d, (m[2][0] * s3 - m[2][1] * s1 + m[2][2] * s0) * d}}};
}
