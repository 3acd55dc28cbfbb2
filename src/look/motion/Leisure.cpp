/*
 * Holds a request for rest from the engine while both its own age and the time without a touch
 * exceed the patience.
 */
#include "look/motion/Leisure.h"

#include "engine/container/Container.h"
#include "engine/loop/Engine.h"

void Leisure::Inject(Container& services)
{
    _engine = &services.Get<Engine>();
}

void Leisure::Update()
{
    constexpr double patience = 10;
    _age += _engine->Clock.UnscaledFrameTime();
    const bool isAtLeisure = std::min(_age, _engine->SecondsUntouched()) > patience;
    // Only a change passes, so one request is held at a time.
    if (isAtLeisure == std::exchange(_isAtLeisure, isAtLeisure))
        return;
    if (isAtLeisure)
        _rest = _engine->RequestRest()->AsDisposable().AddTo(*this);
    else
        _rest.Dispose();
}
