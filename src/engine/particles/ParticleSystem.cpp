/*
 * Keeps a list of particles that Emit fills, Advance moves, ages and clears of the dead, and Draw
 * turns into squares on the screen. A round opens with a burst, goes on at a steady rate for
 * Settings.Seconds, and then starts anew or ends the emitting. Particles still alive play on after
 * that.
 */
#include "engine/particles/ParticleSystem.h"
#include "base/Random.h"
#include "engine/draw/Atlas.h"
#include <algorithm>
#include <cmath>

namespace
{
// The colour at a share of the lifetime, between the two nearest steps.
Color ColorAt(const std::vector<Color>& steps, float share)
{
    if (steps.empty())
        return Colors::White;
    // With three steps a share of 0.25 gives place 0.5, halfway from the first to the second. Both
    // indexes are held to the last step, so a share of 1 or a single colour stays in range.
    float place = share * float(steps.size() - 1);
    std::size_t step = std::min(std::size_t(place), steps.size() - 1);
    return Lerp(steps[step], steps[std::min(step + 1, steps.size() - 1)], place - float(step));
}

const Picture& SoftDot()
{
    static const PicturePtr dot = Picture::FromSvg(
        "<svg xmlns='http://www.w3.org/2000/svg' width='64' height='64'><defs><radialGradient id='g'>"
        "<stop offset='0' stop-color='#fff'/><stop offset='0.35' stop-color='#fff' stop-opacity='0.9'/>"
        "<stop offset='1' stop-color='#fff' stop-opacity='0'/></radialGradient></defs>"
        "<circle cx='32' cy='32' r='32' fill='url(#g)'/></svg>",
        {64, 64});
    return *dot;
}
} // namespace

void ParticleSystem::Play(bool withChildren)
{
    if (!withChildren) {
        // A system already emitting keeps its Time, so Play in mid-round adds no second burst; a
        // stopped one begins a fresh round.
        if (!_isEmitting)
            Time = 0;
        _isEmitting = true;
        if (Time == 0)
            for (int i = 0; i < Settings.Burst; i++)
                Emit();
        return;
    }
    for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>(true))
        system->Play(false);
}

void ParticleSystem::StopEmitting(bool withChildren)
{
    _isEmitting = false;
    if (withChildren)
        for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>(true))
            system->_isEmitting = false;
}

void ParticleSystem::Clear(bool withChildren)
{
    _particles.clear();
    if (withChildren)
        for (ParticleSystem* system : Object().GetAllBelow<ParticleSystem>(true))
            system->_particles.clear();
}

bool ParticleSystem::IsAlive(bool withChildren) const
{
    if (_isEmitting || !_particles.empty())
        return true;
    return withChildren && std::ranges::any_of(Object().GetAllBelow<ParticleSystem>(),
                                               [](const ParticleSystem* system) { return system->IsAlive(false); });
}

void ParticleSystem::OnEnable()
{
    if (PlaysOnAwake)
        Play(false);
}

void ParticleSystem::OnDisable()
{
    _isEmitting = false;
    _particles.clear();
}

void ParticleSystem::Emit()
{
    // At the limit the particle is dropped, not put off: Advance takes it from _due all the same.
    if (int(_particles.size()) >= Settings.Most)
        return;
    auto vary = [this](float value) { return value * (1 + Random::Range(-Settings.Variation, Settings.Variation)); };
    float angle = Random::Range(0.0f, 2 * Pi);
    Vector3 outwards{std::cos(angle), 0, std::sin(angle)};
    // Brought back to length 1, or a Lift of 0.5 would slow particles to about 0.7 of their speed.
    Vector3 direction = Normalized(Lerp(outwards, {0, 1, 0}, Settings.Lift));
    // The root spreads them evenly over the disc: a draw of 0.25 lands at half the radius, which
    // encloses a quarter of the area.
    Vector3 place = outwards * (EmitterRadius * std::sqrt(Random::Unit()));
    if (!Settings.MovesWithObject)
        place = Object().ToWorld().Point(place);
    // The least lifetime keeps Draw from dividing by 0.
    _particles.push_back({place, direction * vary(Settings.Speed) + StartPush, 0, std::max(vary(StartLifetime), 0.01f),
                          vary(StartSize), Settings.Spin != 0 ? Random::Range(0.0f, 360.0f) : 0,
                          Random::Range(-Settings.Spin, Settings.Spin), StartColor});
}

void ParticleSystem::Advance(float seconds)
{
    for (Particle& particle : _particles) {
        particle.Age += seconds;
        particle.Speed.Y -= Settings.Gravity * seconds;
        // Held at 0, or a long step would turn the speed around: a drag of 3 over 0.5 seconds
        // gives -0.5.
        particle.Speed *= std::max(0.0f, 1 - Settings.Drag * seconds);
        particle.Position += particle.Speed * seconds;
        particle.Roll += particle.Spin * seconds;
    }
    // The dead leave before new ones come, which frees room under Most and keeps the share in Draw
    // below 1.
    std::erase_if(_particles, [](const Particle& particle) { return particle.Age >= particle.Lifetime; });

    if (!_isEmitting)
        return;
    Time += seconds;
    // The fraction is carried over: a rate of 20 over 0.12 seconds owes 2.4, so two come now and
    // 0.4 waits.
    for (_due += Settings.Rate * seconds; _due >= 1; _due--)
        Emit();
    if (Time < Settings.Seconds)
        return;
    Time = 0;
    _due = 0;
    _isEmitting = IsLooping;
    for (int i = 0; IsLooping && i < Settings.Burst; i++)
        Emit();
}

bool ParticleSystem::Draw(DrawList& list, const CameraView& view)
{
    const Picture& picture = Settings.Picture ? *Settings.Picture : SoftDot();
    const Matrix4& place = Object().ToWorld();
    Rectangle window{0, 0, view.WindowSize.X, view.WindowSize.Y};
    AtlasSlot pixels;
    bool isVisible = false;
    for (const Particle& particle : _particles) {
        Vector3 position = Settings.MovesWithObject ? place.Point(particle.Position) : particle.Position;
        std::optional<Vector2> center = view.WorldToScreen(position);
        float share = particle.Age / particle.Lifetime;
        float unit = view.PixelsPerUnit(view.Depth(position));
        float half = particle.Size * Lerp(1.0f, Settings.EndSize, share) * unit / 2;
        // A turned square reaches at most 1.41 times half from its middle, so testing 1.5 times
        // half each way drops none that still shows at the window's edge.
        if (!center || half < 0.25f || !window.Overlaps(Rectangle::Around(*center, {3 * half, 3 * half})))
            continue;
        if (!isVisible) // all of them use the same pixels, or each would look them up
            pixels = list.PixelsOf(picture, StartSize * unit);
        isVisible = true;
        Vector2 x = Vector2{std::cos(Radians(particle.Roll)), std::sin(Radians(particle.Roll))} * half;
        // This is x turned by a quarter, so the corners form a square that Roll turns about its
        // middle.
        Vector2 y{-x.Y, x.X};
        Color tint = particle.Tint * ColorAt(Settings.ColorOverLifetime, share) * Tint;
        list.Quad(pixels, {*center - x - y, *center + x - y, *center + x + y, *center - x + y}, tint,
                  Settings.IsGlowing);
    }
    return isVisible;
}
