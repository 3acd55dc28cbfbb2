#pragma once
#include "engine/scene/Component.h"

// What is below it on a canvas is neither drawn nor hit outside its rectangle.
class ClipArea final : public Component
{
public:
    static constexpr bool NeedsRect = true;
};
