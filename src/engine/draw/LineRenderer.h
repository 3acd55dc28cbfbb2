#pragma once
#include "engine/draw/WorldRenderer.h"

// A line through points of the world, as wide everywhere as its distance lets it appear.
class LineRenderer final : public WorldRenderer
{
public:
    LineRenderer() { Layer = WorldLayer::Marks; }

    std::vector<Vector3> Points; // in the world; those of its object when IsLocal
    bool IsLocal = false;
    float Width = 0.1f;
    Color StartColor = Colors::White;
    Color EndColor = Colors::White;
    bool IsClosed = false; // from the last point back to the first

    bool Draw(DrawList& list, const CameraView& view) override;

private:
    bool Place(const CameraView& view); // false when nobody sees it
    void Widen();

    std::vector<DrawList::BandPoint> _band; // kept for the next frame
};
