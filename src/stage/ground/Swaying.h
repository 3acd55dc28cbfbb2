#pragma once
#include "engine/scene/Component.h"

// Lets the picture of its object sway in the wind.
class Swaying final : public Component
{
public:
    Swaying(float degrees, float seconds, float phase) : _degrees(degrees), _seconds(seconds), _phase(phase) {}

    void Inject(Container& services) override;
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    float _degrees; // to either side
    float _seconds; // to and fro
    float _phase;   // of its own, or else all would bow together
};
