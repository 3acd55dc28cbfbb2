#pragma once
#include "engine/draw/Picture.h"
#include "engine/math/Vector2.h"

#include <string>

class Button;
class SceneObject;

// The way on, on a green plate for the lower right corner: "Play", where, and who or what waits there.
struct NextPlate {
    static constexpr Vector2 Size{440, 116};

    std::string Action;
    std::string Where;
    PicturePtr Who;
};

// Fills the place, and is named after what it does.
Button& AddNextPlate(SceneObject& place, const NextPlate& plate);
