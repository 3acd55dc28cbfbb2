#include "stage/ground/Swaying.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/draw/SpriteRenderer.h"

void Swaying::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Swaying::Update()
{
    const auto turn = float(std::fmod(_clock->Time() / _seconds, 1.0)) + _phase;
    Object().Get<SpriteRenderer>()->Roll = _degrees * std::sin(turn * 2 * Pi);
}
