#pragma once
#include "engine/draw/WorldRenderer.h"
#include <vector>

// How an effect looks. What views change while the game runs stands in the system itself.
struct ParticleSettings {
    PicturePtr Picture; // none: a soft dot
    float Seconds = 1;  // of one round of emitting
    float Rate = 20;    // particles a second
    int Burst = 0;      // at the start of each round
    int Most = 200;     // alive at once

    float Speed = 1;        // away from the middle and upwards, see Lift
    float Lift = 0.5f;      // 0: along the ground; 1: straight up
    float Gravity = 0;      // units a second, per second
    float Drag = 0;         // share of the speed lost in a second
    float Spin = 0;         // degrees a second, to either side
    float Variation = 0.3f; // how far sizes, speeds and lifetimes differ
    float EndSize = 0;      // of the start size; grows or shrinks evenly

    std::vector<Color> ColorOverLifetime{Colors::White, Colors::Clear}; // multiplies the start colour, in even steps
    bool IsGlowing = false;                                             // adds its light to what is behind
    bool MovesWithObject = false;
};

// Emits particles around its object: sparks, dust, healing lights.
class ParticleSystem final : public WorldRenderer
{
public:
    explicit ParticleSystem(const ParticleSettings& settings = {}) : Settings(settings) {}

    ParticleSettings Settings;
    float StartSize = 0.2f; // in the world
    Color StartColor = Colors::White;
    float StartLifetime = 0.8f;
    float EmitterRadius = 0.2f;
    Vector3 StartPush; // a speed that the new ones have besides their own
    bool IsLooping = false;
    bool PlaysOnAwake = true;
    float Time = 0; // since the round began

    void Play(bool withChildren = true);
    void StopEmitting(bool withChildren = true); // those that live play on
    void Clear(bool withChildren = true);        // ends them at once
    bool IsAlive(bool withChildren = true) const;
    int Count() const { return int(_particles.size()); }

    void OnEnable() override;
    void OnDisable() override;
    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    struct Particle {
        Vector3 Position;
        Vector3 Speed;
        float Age;
        float Lifetime;
        float Size;
        float Roll;
        float Spin;
        Color Tint;
    };
    void Emit();

    std::vector<Particle> _particles;
    float _due = 0; // particles owed to the rate
    bool _isEmitting = false;
};
