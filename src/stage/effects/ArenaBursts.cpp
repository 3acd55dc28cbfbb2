#include "stage/effects/ArenaBursts.h"

#include "engine/assets/Assets.h"
#include "engine/container/Container.h"

namespace
{
struct Look {
    Burst Kind;
    const char* Picture; // none: a soft dot
    int Number;
    float Size;
    float Seconds;
    float Speed;
    float Lift;
    float Gravity;
    float Spin;
    float EndSize;
    float Radius;
    bool IsGlowing;
};

// clang-format off
constexpr std::array<Look, std::size_t(Burst::Count)> Looks{{
    //kind            picture     number  size   seconds  speed  lift   gravity  spin  end size  radius  glows
    {Burst::Dust,     "smoke",    5,      0.34f, 0.5f,    1.3f,  0.25f, -0.4f,   60,   1.5f,     0.25f,  false},
    {Burst::Smoke,    "smoke",    5,      0.46f, 0.5f,    1.2f,  0.6f,  -1.2f,   80,   1.3f,     0.15f,  false},
    {Burst::Hit,      "star",     3,      0.26f, 0.3f,    2.6f,  0.6f,  3,       260,  0.2f,     0.15f,  false},
    {Burst::Fire,     "flame",    6,      0.36f, 0.5f,    1.6f,  0.8f,  -2,      40,   0.1f,     0.2f,   false},
    {Burst::Frost,    "snow",     6,      0.3f,  0.6f,    1.7f,  0.6f,  3,       200,  0.2f,     0.15f,  false},
    {Burst::Spark,    "spark",    5,      0.4f,  0.28f,   3,     0.5f,  0,       300,  0.2f,     0.15f,  false},
    {Burst::Spore,    "spore",    6,      0.24f, 0.8f,    1,     0.6f,  -0.5f,   60,   0.2f,     0.15f,  false},
    {Burst::Heal,     "heal",     4,      0.3f,  0.8f,    0.9f,  0.9f,  -1,      0,    0.4f,     0.3f,   false},
    {Burst::Heart,    "heart",    4,      0.28f, 0.8f,    1,     0.9f,  -1,      30,   0.4f,     0.15f,  false},
    {Burst::Note,     "note",     3,      0.32f, 0.8f,    1.1f,  0.8f,  -0.5f,   40,   0.5f,     0.15f,  false},
    {Burst::Pebble,   "stone",    5,      0.26f, 0.5f,    2.8f,  0.7f,  9,       300,  0.6f,     0.15f,  false},
    {Burst::Star,     "star",     8,      0.34f, 0.8f,    2.8f,  0.8f,  5,       220,  0.2f,     0.15f,  false},
    {Burst::Splinter, "splinter", 10,     0.42f, 0.8f,    3.6f,  0.75f, 10,      500,  0.6f,     0.4f,   false},
    {Burst::Leaf,     "leaf",     6,      0.3f,  0.8f,    1.8f,  0.7f,  3,       200,  0.6f,     0.15f,  false},
    {Burst::Drop,     "drop",     4,      0.22f, 0.4f,    2,     0.7f,  8,       0,    0.5f,     0.15f,  false},
    {Burst::Glow,     nullptr,    12,     0.3f,  0.7f,    1.6f,  0.95f, -2,      0,    0.1f,     0.5f,   true},
    {Burst::Steam,    "steam",    2,      0.3f,  2.2f,    0.3f,  0.95f, -0.12f,  20,   1.8f,     0.08f,  false},
    {Burst::Confetti, "dot",      14,     0.2f,  0.9f,    3.4f,  0.8f,  7,       200,  0.5f,     0.4f,   false},
}};
// clang-format on
static_assert(
    [] {
        for (std::size_t i = 0; i < Looks.size(); ++i)
            if (Looks[i].Kind != Burst(i))
                return false;
        return true;
    }(),
    "The looks stand in the order of their kinds.");
} // namespace

void ArenaBursts::Inject(Container& services)
{
    Assets& assets = services.Get<Assets>();
    for (std::size_t i = 0; i < Looks.size(); ++i) {
        const Look& look = Looks[i];
        ParticleSettings settings;
        if (look.Picture)
            settings.Picture = assets.Get<Picture>(std::string("Pictures/effects/") + look.Picture);
        settings.Seconds = 0;
        settings.Rate = 0;
        settings.Most = 400;
        settings.Speed = look.Speed;
        settings.Lift = look.Lift;
        settings.Gravity = look.Gravity;
        settings.Spin = look.Spin;
        settings.EndSize = look.EndSize;
        settings.IsGlowing = look.IsGlowing;
        settings.ColorOverLifetime = {Colors::White, Colors::White, Colors::White, Colors::Clear};
        Object().AddChild("Burst", [&](SceneObject& object) {
            auto& system = object.Add<ParticleSystem>(settings);
            system.PlaysOnAwake = false;
            system.StartLifetime = look.Seconds;
            system.Layer = WorldLayer::Above;
            system.Order = -1; // health bars stay readable
            _systems[i] = system;
        });
    }
}

void ArenaBursts::Play(Burst burst, const Vector3& place, const Color& tint, float size)
{
    Emit(burst, place, tint, size, Looks[std::size_t(burst)].Number);
}

void ArenaBursts::Trail(Burst burst, const Vector3& place, float size)
{
    Emit(burst, place, Colors::White, size, 1);
}

void ArenaBursts::Emit(Burst burst, const Vector3& place, const Color& tint, float size, int count)
{
    ParticleSystem& system = *_systems[std::size_t(burst)];
    const Look& look = Looks[std::size_t(burst)];
    system.Object().SetPosition(place);
    system.Settings.Burst = count;
    system.StartSize = look.Size * size;
    system.EmitterRadius = look.Radius * size;
    system.StartColor = tint;
    system.Play(false);
}
