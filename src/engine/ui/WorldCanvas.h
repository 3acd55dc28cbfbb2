#pragma once
#include "engine/draw/WorldRenderer.h"
#include "engine/ui/CanvasLayers.h"

// Shows what is below its object in the world, on the plane of the object. Scale the object to say how large a unit of
// the canvas is there.
class WorldCanvas final : public WorldRenderer
{
public:
    static constexpr bool NeedsRect = true;

    bool Draw(DrawList& list, const CameraView& view) override;

private:
    friend class Canvases;
    CanvasLayers _layers;
};
