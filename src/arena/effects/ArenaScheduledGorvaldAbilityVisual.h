#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"

#include <string>

class ArenaEffects;
class ArenaFeedback;
class Clock;
struct Effect;

// Answers an order for an ability at once: a disc that shrinks on the chosen place until the ability strikes.
class ArenaScheduledGorvaldAbilityVisual final : public Component
{
public:
    void Inject(Container& services) override;
    void Configure(const std::string& abilityId, float radius, float seconds);
    void Update() override;

private:
    const ArenaEffects* _effects = nullptr;
    ArenaFeedback* _feedback = nullptr;
    const Clock* _clock = nullptr;
    const Effect* _look = nullptr; // may be missing
    float _radius = 1;
    float _seconds = 0;
    float _timer = 0;
    bool _hasStruck = false;
};
Template ArenaScheduledGorvaldAbilityVisualTemplate();
