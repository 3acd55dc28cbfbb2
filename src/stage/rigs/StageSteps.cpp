#include "stage/rigs/StageSteps.h"

#include "base/Clock.h"
#include "engine/container/Container.h"

void StageSteps::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _steps = &services.Get<Subject<ArenaDeltaTime>>();
}

void StageSteps::Update()
{
    constexpr float seconds = 0.1f;
    _untilNext -= _clock->FrameTime();
    if (_untilNext > 0)
        return;
    _untilNext = seconds;
    _steps->Publish({Fixed::Ratio(1, 10)});
}
