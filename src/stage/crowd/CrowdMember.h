#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class Crowd;
class SpriteRenderer;
struct TeamColor;

// Makes its object one of the place's crowd: a patch below it tells whose it is, it gives way to others, and it shines
// through buildings. Switched off, it is none of them.
class CrowdMember final : public Component
{
public:
    void Join(const TeamColor& colors, const TeamColor& team, float scale, SpriteRenderer& body);

    Vector3 Place;                                  // where it really is; whoever moves it tells
    const Vector3& Aside() const { return _aside; } // from there to where it is to be seen: it glides
    SpriteRenderer* Body() const { return _body.Get(); }

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Crowd;

    Crowd* _crowd = nullptr;
    Handle<SpriteRenderer> _body;
    const TeamColor* _colors = nullptr;
    const TeamColor* _team = nullptr; // around its patch: partners stand on one island
    float _scale = 1;
    Vector3 _aside;
    Vector3 _nextAside;
};

// Slugs leave its object free: so much on each side, and up and down on the screen, from a point above its foot.
class CrowdObstacle final : public Component
{
public:
    CrowdObstacle(Vector2 room, float above = 0) : Room(room), Above(above) {}
    const Vector2 Room; // in tiles
    const float Above;

    void Inject(Container& services) override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Crowd* _crowd = nullptr;
};
