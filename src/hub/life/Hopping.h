#pragma once
#include "engine/scene/Component.h"

// Lets its object hop, and rest before it does so again.
class Hopping final : public Component
{
public:
    Hopping(float height, float seconds, float restSeconds) : _height(height), _seconds(seconds), _rest(restSeconds) {}

    void Inject(Container& services) override;
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    float _height; // in tiles
    float _seconds;
    float _rest;
    float _ground = 0; // where it stands between two hops
};
