#pragma once
#include "arena/effects/Effect.h"
#include "engine/container/Template.h"

class ArenaFeedback;
class Clock;

// Plays an effect where its object is, part by part. It goes on until it is told to finish, and ends with its last
// part.
class ManagedEffect final : public Component
{
public:
    bool DestroysObject = false; // once it has ended

    void Begin(const Effect& effect, float radius = 1, const Vector3& direction = {}); // which outlives it
    void Finish(); // what comes again and again stops; what is still to come for the first time comes
    bool HasEnded() const { return _waiting == 0; }

    void Inject(Container& services) override;
    void Update() override;

private:
    static constexpr float Never = -1;

    ArenaFeedback* _feedback = nullptr;
    const Clock* _clock = nullptr;
    const Effect* _effect = nullptr;
    float _radius = 1;
    Vector3 _direction;
    float _age = 0;
    bool _isFinishing = false;
    std::vector<float> _next; // when each part comes
    int _waiting = 0;         // parts that are still to come
};
Template ManagedEffectTemplate(); // for an effect of its own, which destroys itself
