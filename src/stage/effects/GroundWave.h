#pragma once
#include "engine/container/Template.h"
#include "engine/draw/RingRenderer.h"

// A ring that runs outwards over the ground, fades and is gone.
class GroundWave final : public Component
{
public:
    void Inject(Container& services) override;
    void Begin(float radius, const Color& color);
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    float _radius = 1;
    float _age = 0; // 0 to 1
};
Template GroundWaveTemplate();
