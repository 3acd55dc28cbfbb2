#pragma once
#include "engine/scene/Component.h"

// Lets its object swell and shrink a little, as foam does around an island.
class Tide final : public Component
{
public:
    explicit Tide(float share) : _share(share) {}

    void Inject(Container& services) override;
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    float _share; // of its size
};
