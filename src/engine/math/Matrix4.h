#pragma once
#include "engine/math/Quaternion.h"

// Carries points from one space into another; M[row][column], points are columns.
struct Matrix4 {
    float M[4][4] = {{1, 0, 0, 0}, {0, 1, 0, 0}, {0, 0, 1, 0}, {0, 0, 0, 1}};

    // Scales first, then rotates, then moves.
    static Matrix4 Placement(const Vector3& position, const Quaternion& rotation, const Vector3& scale = {1, 1, 1});
    static Matrix4 Move(const Vector3& by) { return Placement(by, {}); }
    static Matrix4 Scale(const Vector3& by) { return Placement({}, {}, by); }

    Vector3 Point(const Vector3& point) const // of a placement: nothing is divided
    {
        return {M[0][0] * point.X + M[0][1] * point.Y + M[0][2] * point.Z + M[0][3],
                M[1][0] * point.X + M[1][1] * point.Y + M[1][2] * point.Z + M[1][3],
                M[2][0] * point.X + M[2][1] * point.Y + M[2][2] * point.Z + M[2][3]};
    }
    Vector3 Direction(const Vector3& direction) const // turned and scaled, not moved
    {
        return Point(direction) - Vector3{M[0][3], M[1][3], M[2][3]};
    }
    Vector3 Position() const { return {M[0][3], M[1][3], M[2][3]}; }

    // The way back. A matrix that flattens space has none and gives the zero matrix.
    Matrix4 Inverse() const;

    friend Matrix4 operator*(const Matrix4& second, const Matrix4& first);
    bool operator==(const Matrix4&) const = default;
};
