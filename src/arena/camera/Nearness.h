#pragma once
#include "engine/scene/Component.h"

class Camera;

// Whether the player has come so near that small things can be read. From afar they would only be noise.
class Nearness final : public Component
{
public:
    bool IsNear() const { return _isNear; }

    void Inject(Container& services) override;
    void Start() override { Update(); }
    void Update() override;

private:
    const Camera* _camera = nullptr;
    bool _isNear = false;
};
