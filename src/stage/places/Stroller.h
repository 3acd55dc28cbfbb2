#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

#include <vector>

class ArenaSlugRig;
class Place;
struct TeamColor;

// A slug at home in a place. It rests beside another one, and now and then strolls to a free seat.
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
    void Start() override { LookAtNeighbour(); } // now all are there
    void Update() override;

private:
    std::vector<const Stroller*> Others() const;
    std::vector<Vector3> FreeSeats() const;
    void SetOut();
    void LookAtNeighbour();

    const class Clock* _clock = nullptr;
    const Place* _place = nullptr; // above it
    ArenaSlugRig* _rig = nullptr;  // below it
    float _speed = 0;
    bool _isLarge = false;
    bool _isOnItsWay = false;
    Vector3 _seat; // where it rests, or will soon
    Vector3 _facing;
    float _restsFor = 0; // in seconds
};
