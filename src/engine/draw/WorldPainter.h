#pragma once
#include "engine/draw/WorldRenderer.h"

class Hooks;

// Draws all renderers through the active camera, then those of its overlay cameras.
class WorldPainter
{
public:
    void Draw(Hooks& hooks, DrawList& list);
    static Camera* ActiveCamera(Hooks& hooks); // or none

private:
    struct Entry {
        int Order; // layer first, then the order within it
        float Depth;
        int Number; // keeps equals in their order
        WorldRenderer* Renderer;
    };
    void DrawThrough(const Camera& camera, bool isOverlay, Hooks& hooks, DrawList& list);

    std::vector<Entry> _entries; // kept for the next frame
};
