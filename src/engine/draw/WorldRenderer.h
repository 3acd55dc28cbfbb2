#pragma once
#include "engine/draw/Camera.h"
#include "engine/draw/DrawList.h"
#include "engine/scene/SceneObject.h"

// From the ground up: all of a layer is drawn before the next one.
enum class WorldLayer {
    Ground,   // tiles
    Marks,    // shadows, rings and paths that lie on the ground
    Standing, // sorted back to front
    Above     // bars and texts that nothing hides
};

// Shows its object in the world. Switched off, it is hidden.
class WorldRenderer : public Component
{
public:
    using Listed = WorldRenderer;

    WorldLayer Layer = WorldLayer::Standing;
    int Order = 0;              // within the layer; what is equal is drawn back to front
    Color Tint = Colors::White; // multiplies its colours
    Handle<Camera> OnlyThrough; // an overlay camera; none stands for the camera of the world

    bool IsVisible() const { return IsActive() && _isVisible; } // a camera saw it in the last frame

    virtual Vector3 SortPoint() const;         // nearer ones cover those behind
    virtual void Advance(float /*seconds*/) {} // once a frame, for what changes by itself
    // Answers whether any of it was in the picture.
    virtual bool Draw(DrawList& list, const CameraView& view) = 0;

private:
    friend class WorldPainter;
    bool _isVisible = false;
};
