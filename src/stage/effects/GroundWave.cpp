/*
 * Lets a ring grow over the ground for 0.45 seconds and then destroys its object. Begin sets the
 * final radius and the colour, and Update derives the rest from the age.
 */
#include "stage/effects/GroundWave.h"

#include "base/Clock.h"
#include "engine/container/Container.h"

namespace
{
constexpr float WaveSeconds = 0.45f;
constexpr float WaveWidth = 0.35f;
} // namespace

Template GroundWaveTemplate()
{
    return {"GroundWave", [](SceneObject& object) {
                object.Add<RingRenderer>(0.1f);
                object.Add<GroundWave>();
            }};
}

void GroundWave::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void GroundWave::Begin(float radius, const Color& color)
{
    _radius = radius;
    Object().Get<RingRenderer>()->Tint = color;
}

void GroundWave::Update()
{
    _age += _clock->FrameTime() / WaveSeconds;
    if (_age >= 1)
        return Object().Destroy();
    auto& ring = *Object().Get<RingRenderer>();
    const float left = 1 - _age;
    // Fast at first, then slower: at half the age the radius is already at 0.75 of its end. The
    // width never exceeds the radius, which matters while the ring is tiny.
    ring.Radius = _radius * (1 - left * left);
    ring.Width = std::min(WaveWidth * left + 0.02f, ring.Radius);
    ring.Tint.A = left;
}
