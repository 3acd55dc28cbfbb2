#pragma once
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Component.h"

#include <array>

// What flies about for a moment where something happened.
enum class Burst {
    Dust,  // of feet, landings and building sites
    Smoke, // what a slug leaves behind
    Hit,   // any blow
    Fire,
    Frost,
    Spark, // electric
    Spore,
    Heal,
    Heart,
    Note,
    Pebble,
    Star,     // training is done, a rank is won
    Splinter, // wood and stone of buildings
    Leaf,
    Drop,     // wet shots
    Glow,     // teleports
    Steam,    // of chimneys in peace
    Confetti, // a site changes hands; takes the owner's colour
    Count
};

// Plays them. One particle system for each kind serves the whole place: nothing is made for a burst.
class ArenaBursts final : public Component
{
public:
    void Inject(Container& services) override;
    void Play(Burst burst, const Vector3& place, const Color& tint = Colors::White, float size = 1);
    void Trail(Burst burst, const Vector3& place, float size = 0.6f); // a single one of its particles

private:
    void Emit(Burst burst, const Vector3& place, const Color& tint, float size, int count);

    std::array<Handle<ParticleSystem>, std::size_t(Burst::Count)> _systems;
};
