#pragma once
#include "engine/container/Template.h"
#include "engine/scene/Component.h"

#include <string>

class ArenaEffects;
class ArenaFeedback;
class Clock;
class IArenaSimClient;
struct Effect;

// Answers an order for an ability at once: a disc that shrinks on the chosen place until the ability strikes. It waits
// for as long as nobody knows when that will be.
class ArenaScheduledGorvaldAbilityVisual final : public Component
{
public:
    void Inject(Container& services) override;
    void Configure(const std::string& abilityId, float radius, int order);
    void Update() override;

private:
    float SecondsUntil(std::int64_t frame) const;

    const IArenaSimClient* _simClient = nullptr;
    const ArenaEffects* _effects = nullptr;
    ArenaFeedback* _feedback = nullptr;
    const Clock* _clock = nullptr;
    const Effect* _look = nullptr; // may be missing
    int _order = 0;
    float _radius = 1;
    float _timer = 0;
    bool _hasStruck = false;
};
Template ArenaScheduledGorvaldAbilityVisualTemplate();
