#include "stage/places/Tide.h"

#include "base/Clock.h"
#include "engine/container/Container.h"

void Tide::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void Tide::Update()
{
    constexpr double seconds = 5;
    const auto turn = float(std::fmod(_clock->Time() / seconds, 1.0));
    const float size = 1 + _share * std::sin(turn * 2 * Pi);
    Object().SetLocalScale({size, 1, size});
}
