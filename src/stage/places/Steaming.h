#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class ArenaBursts;

// Lets a puff of steam leave its object every three seconds.
class Steaming final : public Component
{
public:
    explicit Steaming(Vector2 rightAndAbove) : _from{rightAndAbove.X, rightAndAbove.Y, 0} {}

    void Inject(Container& services) override;
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    ArenaBursts* _bursts = nullptr;
    Vector3 _from;
    float _untilNext = 0; // in seconds
};
