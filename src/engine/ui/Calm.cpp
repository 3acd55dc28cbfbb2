#include "engine/ui/Calm.h"

#include "base/Clock.h"
#include "engine/container/Container.h"

#include <algorithm>

void Calm::Await(SceneObject& object, float seconds)
{
    Calm* calm = object.Get<Calm>();
    if (!calm)
        calm = &object.Add<Calm>();
    calm->_seconds = calm->_left = seconds;
}

bool Calm::IsAwaited(const SceneObject& object)
{
    return object.GetAbove<Calm>();
}

void Calm::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Calm::Update()
{
    constexpr float longest = 0.1f; // that a frame counts for: who waited for one has seen nothing meanwhile
    _left -= std::min(_clock->UnscaledFrameTime(), longest);
    if (_left <= 0)
        Destroy();
}
