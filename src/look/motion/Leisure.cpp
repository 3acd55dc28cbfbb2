#include "look/motion/Leisure.h"

#include "engine/container/Container.h"
#include "engine/loop/Engine.h"

void Leisure::Inject(Container& services)
{
    _engine = &services.Get<Engine>();
}

bool Leisure::IsTouched() const
{
    const Mouse& mouse = _engine->Input.Mouse();
    return !_engine->Input.Touches().empty() || mouse.Movement != Vector2() || mouse.Wheel != Vector2() ||
           std::ranges::count(mouse.Held, true) > 0;
}

void Leisure::Update()
{
    constexpr float patience = 10;
    const float before = std::exchange(_seconds, IsTouched() ? 0 : _seconds + _engine->Clock.UnscaledFrameTime());
    if (_seconds == 0)
        _rest.Dispose();
    else if (before <= patience && _seconds > patience)
        _rest = _engine->RequestRest()->AsDisposable().AddTo(*this);
}
