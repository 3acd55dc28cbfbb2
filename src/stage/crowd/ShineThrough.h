#pragma once
#include "engine/draw/WorldRenderer.h"

#include <vector>

class Crowd;
class CrowdMember;
class SpriteRenderer;

// Shows whoever of the crowd stands behind a building or a tree over it, paler: nobody is lost, and it stays solid.
class ShineThrough final : public WorldRenderer
{
public:
    void Inject(Container& services) override;
    Vector3 SortPoint() const override; // right above the building, below whoever stands before it
    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    struct Hidden {
        Handle<CrowdMember> Who;
        float Opacity = 0; // it fades in and out
        bool IsHidden = true;
    };
    void Look();
    bool Hides(const Vector3& somebody) const;
    Vector2 BuildingSize() const;

    const Crowd* _crowd = nullptr; // or none
    const Camera* _camera = nullptr;
    const SpriteRenderer* _building = nullptr; // of the same object
    std::vector<Hidden> _hidden;
    float _untilNextLook = 0; // in seconds
};
