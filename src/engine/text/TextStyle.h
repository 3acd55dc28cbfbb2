#pragma once
#include "engine/math/Color.h"

enum class TextAlignment { Left, Center, Right };

struct TextStyle {
    float Size = 24; // of the letters, in the units of the canvas
    ::Color Color = Colors::White;
    bool Bold = false;
    TextAlignment Alignment = TextAlignment::Left;
    float LineSpacing = 1;
    bool HasTags = true; // false shows everything as written, as in a text field

    bool operator==(const TextStyle&) const = default;
};
