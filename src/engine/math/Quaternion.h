#pragma once
#include "engine/math/Vector3.h"

// A rotation. A positive turn about y carries +z towards +x.
struct Quaternion {
    float X = 0;
    float Y = 0;
    float Z = 0;
    float W = 1;

    // Turns about z first, then x, then y, by the vector's angles.
    static Quaternion Euler(const Vector3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler({x, y, z}); }
    static Quaternion Around(const Vector3& unitAxis, float degrees);
    // Carries +z onto forward and +y as near to up as it can. No rotation for a forward of no length.
    static Quaternion Look(const Vector3& forward, const Vector3& up = {0, 1, 0});

    Vector3 EulerAngles() const; // each from 0 to below 360
    Quaternion Inverse() const { return {-X, -Y, -Z, W}; }

    friend Quaternion operator*(const Quaternion& second, const Quaternion& first);
    friend Vector3 operator*(const Quaternion& rotation, const Vector3& vector);
};

// The same rotation, whichever of its two forms is given.
bool operator==(const Quaternion& a, const Quaternion& b);
