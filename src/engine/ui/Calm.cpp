#include "engine/ui/Calm.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/input/Keyboard.h"
#include "engine/ui/Pointers.h"

#include <algorithm>

void Calm::Await(SceneObject& object, float pause, float atMost)
{
    constexpr float glance = 0.35f; // a press comes up to 0.3 seconds after what it was meant for has gone
    Calm* calm = object.Get<Calm>();
    if (!calm)
        calm = &object.Add<Calm>();
    calm->_isTapping = object.Services().Get<Pointers>().IsTapping();
    calm->_pause = pause;
    calm->_left = calm->_isTapping ? pause : glance;
    calm->_leftAtMost = atMost;
}

void Calm::NoteTouch()
{
    if (_isTapping)
        _left = _pause;
}

bool Calm::IsAwaited(const SceneObject& object)
{
    return object.GetAbove<Calm>();
}

void Calm::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _keyboard = &services.Get<Keyboard>();
}

void Calm::Update()
{
    constexpr float longest = 0.1f; // that a frame counts for: who waited for one has seen nothing meanwhile
    const float passed = std::min(_clock->UnscaledFrameTime(), longest);
    if (_keyboard->WentUp(Key::Escape)) {
        _isTapping = true;
        NoteTouch();
    }
    _left -= passed;
    _leftAtMost -= passed;
    if (std::min(_left, _leftAtMost) <= 0)
        Destroy();
}
