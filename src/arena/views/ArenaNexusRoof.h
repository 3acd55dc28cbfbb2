#pragma once
#include "engine/draw/WorldRenderer.h"

class SpriteRenderer;
struct TeamColor;
namespace QvSim
{
class Destructible;
}

// A nexus wears its health: once some is lost, its roof is an arch that empties from right to left. It moves with the
// picture of its object.
class ArenaNexusRoof final : public WorldRenderer
{
public:
    void Watch(const QvSim::Destructible& nexus, const TeamColor& colors);

    void Inject(Container& services) override;
    Vector3 SortPoint() const override; // right above the nexus
    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    struct Frame { // of the picture, as it moves
        Vector2 Foot;
        Vector2 Across; // one tile to the right, and up
        Vector2 Along;
    };
    std::optional<Frame> FrameIn(const CameraView& view) const;
    void DrawArch(DrawList& list, const Frame& frame, float from, float to, float rim, const Color& tint);

    const SpriteRenderer* _nexus = nullptr; // of the same object
    const QvSim::Destructible* _body = nullptr;
    const TeamColor* _colors = nullptr;
    float _health = 1;                      // as shares of all
    float _fading = 1;                      // what was lost stays white for a moment
    std::vector<DrawList::BandPoint> _band; // kept for the next frame
};
