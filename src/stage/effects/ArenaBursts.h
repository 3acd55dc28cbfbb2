#pragma once
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Component.h"

#include <vector>

class Assets;

// What flies about for a moment where something happens. How each kind looks stands in content/records/Particles, under
// its name in small letters. Records play them by name, also those that have none here.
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
    void Play(Burst burst, const Vector3& place, const Color& tint = Colors::White, float size = 1)
    {
        Emit(burst, place, tint, size, 0);
    }
    void Trail(Burst burst, const Vector3& place, float size = 0.6f) // a single one of its particles
    {
        Emit(burst, place, Colors::White, size, 1);
    }
    // So many of its particles; 0: as many as a burst has. A push lets them all fly that way, besides.
    void Emit(Burst burst, const Vector3& place, const Color& tint, float size, int number, const Vector3& push = {});

    Burst Find(std::string_view name) const; // throws std::invalid_argument for an unknown one

private:
    void Add(const std::string& name, Assets& assets);

    struct Kind {
        std::string Name;
        Handle<ParticleSystem> System;
        int Number; // of a burst
        float Size;
        float Radius;
    };
    std::vector<Kind> _kinds; // first those of Burst, in their order
};
