#include "stage/places/Steaming.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "stage/effects/ArenaBursts.h"

void Steaming::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _bursts = &services.Get<ArenaBursts>();
}

void Steaming::Update()
{
    _untilNext -= _clock->FrameTime();
    if (_untilNext > 0)
        return;
    _untilNext = 3;
    _bursts->Play(Burst::Steam, Object().ToWorld().Point(_from));
}
