#pragma once
#include <span>

class Scene;

// Showrooms of the engine: one page for each thing it offers. tools/gallery shows them, and tests play on them.
struct GalleryPage {
    const char* Name;
    void (*Build)(Scene& scene);
};
std::span<const GalleryPage> GalleryPages();
