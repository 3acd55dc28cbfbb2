#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class ArenaSlugRig;
class Place;
struct TeamColor;

// A slug that strolls about the square of a place, away from the others, and looks at the player while it rests.
class Stroller final : public Component
{
public:
    struct Config {
        std::string ResourceId;
        const TeamColor* Colors;
        float SizeScale = 1;
        float MoveSpeed = 0.6f; // in tiles a second
    };
    static Stroller& AddTo(Place& place, const Config& config);

    ArenaSlugRig& Rig() const { return *_rig; }

    void Inject(Container& services) override;
    void Update() override;

private:
    Vector3 ChooseGoal() const;

    const class Clock* _clock = nullptr;
    const Place* _place = nullptr; // above it
    ArenaSlugRig* _rig = nullptr;  // below it
    float _speed = 0;
    Vector3 _goal;
    float _restsFor = 0; // in seconds
};
