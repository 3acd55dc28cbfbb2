#pragma once
#include "engine/draw/WorldRenderer.h"
#include "look/teams/TeamColor.h"

// On the ground around a unit or site: its owner's colour and shape, round, leaf or triangle.
class TeamRing final : public WorldRenderer
{
public:
    explicit TeamRing(float size = 1, float opacity = 1) : _size(size), _opacity(opacity) { Layer = WorldLayer::Marks; }

    void Show(const TeamColor& colors, float scale = 1); // what has no shape shows nothing
    void Swell() { _swell = 1; }                         // for a moment: its owner has changed
    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    float _size; // in the world
    float _opacity;
    float _scale = 1;
    float _swell = 0;
    PicturePtr _picture;
};
