#pragma once
#include "engine/draw/WorldRenderer.h"
#include "stage/crowd/GivingWay.h"

class CrowdMember;
class CrowdObstacle;
struct TeamColor;

// The slugs of a place, as many as there may be: they stand on patches that tell their sides, together like islands,
// and give way to each other, so that each can be seen. All of this is for the eye; who is where, their views say.
class Crowd final : public WorldRenderer
{
public:
    Crowd();

    const std::vector<CrowdMember*>& Members() const { return _members; }
    bool StaysClose = false; // to where everybody really is: while the player takes aim

    void Inject(Container& services) override;
    void Advance(float seconds) override;
    bool Draw(DrawList& list, const CameraView& view) override;

private:
    friend class CrowdMember;
    friend class CrowdObstacle;
    struct Patch {
        const TeamColor* Colors;
        const TeamColor* Team;
        Vector2 Center;
        float Width;
        float Edge;
    };
    void GiveWay();
    void Draw(DrawList& list, const Patch& patch, float width, const Color& tint) const;

    const Camera* _camera = nullptr;
    std::vector<CrowdMember*> _members;
    std::vector<CrowdObstacle*> _obstacles;
    float _untilNextStep = 0; // in seconds
    GivingWay _givingWay;
    std::vector<GivingWay::Somebody> _places; // these are kept for the next time
    std::vector<GivingWay::Obstacle> _blocked;
    std::vector<Patch> _patches;
    float _slant = 1; // height on the screen of what is 1 long on the ground
};
