#pragma once
#include "engine/draw/SpriteRenderer.h"

class Clock;

// A mark that lies on the ground while an order is being dragged. It grows and shrinks smoothly, and breathes.
class GroundMark final : public Component
{
public:
    // Makes one below the parent, hidden. A cursor lies above all that stands there: it must never be lost.
    static GroundMark& AddTo(SceneObject& parent, const std::string& pictureAddress,
                             WorldLayer layer = WorldLayer::Marks);

    void Show(const Vector3& place, float diameter);
    void Hide() { _wanted = 0; }
    SpriteRenderer& Art() const { return *_art; }

    void Inject(Container& services) override;
    void Update() override;

private:
    const Clock* _clock = nullptr;
    SpriteRenderer* _art = nullptr;
    float _wanted = 0;
    float _diameter = 0;
};
