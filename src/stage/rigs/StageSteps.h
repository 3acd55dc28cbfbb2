#pragma once
#include "engine/scene/Component.h"
#include "reactive/Subject.h"
#include "stage/rigs/ArenaDeltaTime.h"

// Leads the bodies in a place without a battle from one state to the next: ten times a second, as a battle does.
class StageSteps final : public Component
{
public:
    void Inject(Container& services) override;
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    Subject<ArenaDeltaTime>* _steps = nullptr;
    float _untilNext = 0; // in seconds
};
