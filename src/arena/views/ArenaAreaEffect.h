#pragma once
#include "engine/container/Template.h"
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class Clock;
class SpriteRenderer;
struct Color;
struct Effect;
namespace QvSim
{
struct ISimGorvaldAbilityInstanceData;
}

// The look of an area that works on slugs: it springs up, breathes, and fades when it is over.
class ArenaAreaEffect final : public Component
{
public:
    void Inject(Container& services) override;
    void Awake() override;
    void Update() override;
    void Finish(); // plays out and destroys itself

    const QvSim::ISimGorvaldAbilityInstanceData* Power() const { return _power; } // none: slugs have areas, too
    const Color& ColorOfHits() const;
    Vector3 RightEdge() const; // as seen
    Vector3 FarEdge() const;

private:
    const Clock* _clock = nullptr;
    SpriteRenderer* _ground = nullptr; // a part of the same template
    const Effect* _look = nullptr;
    float _radius = 1;
    const QvSim::ISimGorvaldAbilityInstanceData* _power = nullptr;
    float _age = 0;
    float _opacity = 1;
    bool _isFinishing = false;
};
Template ArenaAreaEffectTemplate();
