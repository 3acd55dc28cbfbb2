#pragma once
#include "engine/math/Rectangle.h"
#include <cstdint>

struct SDL_Texture;

// Where pixels lie on the pages of an atlas. Stays readable until the page is used anew.
struct AtlasSlot {
    SDL_Texture* Texture = nullptr;
    Rectangle Uv;  // of the texture, 0 to 1, rows from the top
    int Width = 0; // in pixels
    int Height = 0;
    int Page = -1;
    std::uint64_t Stamp = 0;
};
