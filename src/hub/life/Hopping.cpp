#include "hub/life/Hopping.h"

#include "base/Clock.h"
#include "engine/container/Container.h"
#include "engine/math/Scalar.h"

#include <cmath>

void Hopping::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
    _ground = Object().LocalPosition().Y;
}

void Hopping::Update()
{
    const auto passed = float(std::fmod(_clock->UnscaledTime(), double(_seconds + _rest)));
    const float rise = passed < _seconds ? std::sin(passed / _seconds * Pi) * _height : 0;
    Vector3 place = Object().LocalPosition();
    place.Y = _ground + rise;
    Object().SetLocalPosition(place);
}
