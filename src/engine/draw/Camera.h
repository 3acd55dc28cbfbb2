#pragma once
#include "engine/draw/CameraView.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

class Graphics;

// Looks from its object's place along that object's forward axis. Of several active cameras, the one with the highest
// priority shows the world, and also listens to it; the latest wins among equals.
class Camera final : public Component
{
public:
    using Listed = Camera;

    float FieldOfView = 60; // degrees from the lower to the upper edge of the picture
    Color Background = Colors::Black;
    int Priority = 0;

    // Cameras that draw above this one, in this order. Each shows only what names it: see WorldRenderer::OnlyThrough.
    std::vector<Handle<Camera>> Overlays;

    void Inject(Container& services) override;

    void Aim(const Vector3& position, const Vector3& forward);
    Vector3 Forward() const;

    CameraView View() const;
    std::optional<Vector2> WorldToScreen(const Vector3& point) const { return View().WorldToScreen(point); }
    Ray ScreenToRay(Vector2 pixels) const { return View().ScreenToRay(pixels); }

private:
    Graphics* _graphics = nullptr;
};
