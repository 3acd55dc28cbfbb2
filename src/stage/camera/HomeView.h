#pragma once
#include "engine/math/Rectangle.h"
#include "engine/math/Vector3.h"

#include <span>
#include <vector>

// Something that a player should see, as large as it looks around its place: in units of the world, y up the screen.
struct Landmark {
    Vector3 Place;
    Rectangle Seen;
};

// Where a place's camera looks at first, and from how far.
struct HomeView {
    Vector3 FocalPoint;
    float EyeDistance = 0;
    std::vector<Vector3> Field = {}; // places at its edges, and between them

    // The point next to this one from where the field fills the screen. From near, all of it can be looked at; from as
    // far as at first, it can only be drawn out from below what covers the edges of the screen.
    Vector3 Nearest(const Vector3& focalPoint, float eyeDistance) const;

private:
    Vector3 BeyondField(const Vector3& way) const;
};

// The nearest view on which all landmarks stand free of what covers the screen (areas in pixels), unless one from a
// little further off has them nearer to its middle.
HomeView FindHomeView(std::span<const Landmark> landmarks, Vector2 screen, float fieldOfView,
                      std::span<const Rectangle> covered);
