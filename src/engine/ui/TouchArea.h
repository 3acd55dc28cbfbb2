#pragma once
#include "engine/math/Box.h"
#include "engine/scene/SceneObject.h"

class Hooks;

// A box of its object in the world that takes pointers where no canvas is in the way. Switch it off to let them
// through.
class TouchArea : public Component
{
public:
    using Listed = TouchArea;
    static constexpr float Endless = 1e5f;

    struct Hit {
        TouchArea* Area;
        float Distance; // along the ray
        Vector3 Point;
        Vector3 Normal;
    };

    Vector3 Center; // in local units
    Vector3 Size{1, 1, 1};
    std::string Layer;
    bool TakesPointers = true; // else it is only found by rays

    void MakeGround() { Size = {Endless, 0, Endless}; } // the whole plane across the object's own up axis
    bool IsGround() const { return Size.X >= Endless; }

    std::optional<Hit> Find(const Ray& ray) const;
    static std::optional<Hit> FindNearest(Hooks& hooks, const Ray& ray);                           // for pointers
    static std::optional<Hit> FindNearest(Hooks& hooks, const Ray& ray, std::string_view ofLayer); // of one layer
    Box Bounds() const; // in the world; exact for objects that are not turned
};
