#pragma once
#include "engine/draw/WorldRenderer.h"

// What the wind carries over a place, such as snowflakes: small and few, so that they hide nothing.
class DriftingAir final : public WorldRenderer
{
public:
    explicit DriftingAir(PicturePtr flake);

    void Advance(float seconds) override { _seconds += seconds; }
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    PicturePtr _flake;
    float _seconds = 0;
};
