#pragma once
#include "engine/math/Rectangle.h"

#include <vector>

class SceneObject;

// A plate right beside what it is about, joined to it by a short tail. All are lengths of the plate's parent.
struct Bubble {
    struct Place {
        Vector2 Side;      // one step from what it is about to the plate
        float Slide = 0;   // along that side, from −1 to 1: as far as the tail can follow
        float Further = 0; // away, in need: the tail grows
        bool operator==(const Place&) const = default;
    };
    static const std::vector<Place>& Places(); // above comes first

    Vector2 Size; // of the plate
    Rectangle About;
    float Gap = 0;  // for the tail
    Rectangle Room; // which it doesn't leave

    Vector2 MiddleAt(const Place& place) const;
    // Of a tail that is long or doesn't reach, as if so many square units of a nexus were hidden.
    float DrawbackOf(const Place& place) const;
    Rectangle TailAt(const Place& place) const; // from the plate to what it is about
    // Lets a tail, a child of the plate that is drawn pointing down, reach from its edge to what it is about.
    void PointTail(SceneObject& tail, const Place& place) const;

private:
    float DistanceAt(const Place& place) const; // between both middles, away from that side
};
