/*
 * Turns effects and single events into particles, ground waves, camera shakes, sounds and alerts.
 * Play shows the parts of an effect directly if it is all at once, and otherwise leaves them to a
 * ManagedEffect in the scene. Show sends one part to each output that it has values for. Shakes
 * are only published, for whoever listens to that stream.
 */
#include "arena/effects/ArenaFeedback.h"

#include "arena/effects/ArenaEffects.h"
#include "arena/effects/ManagedEffect.h"
#include "arena/sound/ArenaSounds.h"
#include "base/Random.h"
#include "engine/container/Container.h"
#include "stage/camera/CameraShakeInstance.h"
#include "stage/effects/GroundWave.h"

namespace
{
constexpr float SecondsBetweenSounds = 0.1f; // however many effects make the same one
constexpr float WithinEdge = 0.85f;          // of a radius: nothing hides where it ends

Vector3 OnGround(float angle, float distance)
{
    return Vector3{std::cos(angle), 0.1f, std::sin(angle)} * distance;
}
} // namespace

void ArenaFeedback::Inject(Container& services)
{
    _services = &services;
    _effects = &services.Get<ArenaEffects>();
    _alerts = services.Find<IArenaAlerts>();
    _sounds = services.Find<ArenaSounds>();
    _bursts = &services.Get<ArenaBursts>();
    _shakes = &services.Get<Subject<CameraShakeInstance>>();
}

void ArenaFeedback::Play(const Effect& effect, const EffectPlace& place)
{
    if (!effect.IsAtOnce) {
        // Parts that take time need an object that lives on after this call. It is placed before
        // it begins, and finished right away so that it does not go on for ever.
        auto& own = *_services->Instantiate<ManagedEffect>(ManagedEffectTemplate(), nullptr);
        own.Object().SetPosition(place.Position);
        own.Begin(effect, place.Radius, place.Direction);
        return own.Finish();
    }
    for (const Effect::Part& part : effect.Parts)
        Show(effect, part, place);
}

void ArenaFeedback::Show(const Effect& effect, const Effect::Part& part, const EffectPlace& place)
{
    if (part.Particles)
        ShowParticles(part, place);
    if (part.Wave > 0)
        Wave(place.Position, place.Radius * part.Wave, effect.Color);
    if (part.Shake > 0)
        Shake(place.Position, part.Shake);
    if (!part.Sound.empty() && _sounds)
        _sounds->Play({part.Sound, SecondsBetweenSounds}, place.Position);
}

void ArenaFeedback::ShowParticles(const Effect::Part& part, const EffectPlace& place)
{
    const auto emit = [&](const Vector3& aside) {
        // The size has a fixed share and one that grows with the place: 0.5 and 0.2 of a radius of
        // 3 give 1.1.
        _bursts->Emit(*part.Particles, place.Position + aside + Vector3{0, part.Height, 0}, part.Tint,
                      part.Size + part.SizeOfRadius * place.Radius, part.Number, place.Direction * part.Forwards);
    };
    if (!part.Everywhere)
        return emit({});
    // A part that repeats gives one burst at a random spot each time. The root spreads the spots
    // evenly over the area, where a plain share would crowd the middle: 0.25 leads to half the
    // radius, times WithinEdge.
    if (part.Every > 0)
        return emit(OnGround(Random::Range(0.0f, 2 * Pi), place.Radius * std::sqrt(Random::Unit()) * WithinEdge));
    // The number grows with the area, so the density stays alike: a radius of 3 gives 9 bursts. It
    // is cut to a whole number, which is 0 for a radius below 1.
    const int bursts = int(place.Radius * place.Radius);
    // Each burst turns 2.4 radians further, about the golden angle, so that no spokes form. The
    // root gives each an equal share of the area: of 9 within a radius of 3, the first lies about
    // 0.71 from the middle and the last about 2.92.
    for (int i = 0; i < bursts; ++i) // like the seeds of a sunflower
        emit(OnGround(float(i) * 2.4f, place.Radius * std::sqrt((float(i) + 0.5f) / float(bursts))));
}

void ArenaFeedback::PlaySlugEffect(std::string_view id, const Vector3& place)
{
    // An id without a record shows nothing.
    if (const Effect* effect = _effects->SlugEffects.TryGet(id))
        Play(*effect, {place});
}

void ArenaFeedback::Wave(const Vector3& place, float radius, const Color& color)
{
    auto& wave = *_services->Instantiate<GroundWave>(GroundWaveTemplate(), nullptr);
    wave.Object().SetPosition(place);
    wave.Begin(radius, color);
}

void ArenaFeedback::Shake(const Vector3& place, float intensity)
{
    // Without seconds, the shake keeps the default length of its type.
    _shakes->Publish({place, intensity});
}

void ArenaFeedback::Shake(const Vector3& place, float intensity, float seconds)
{
    _shakes->Publish({place, intensity, seconds});
}

void ArenaFeedback::Alert(ArenaAlertType type, const Vector3& place)
{
    if (_alerts)
        _alerts->TryRaiseAlert(type, place);
}
