#pragma once
#include "engine/math/Vector3.h"
#include "engine/scene/Component.h"

class Clock;
namespace QvSim
{
class BaseEntity;
}

// Makes its object glide evenly after an entity, which moves in steps.
class ArenaTransformInterpolator final : public Component
{
public:
    void Inject(Container& services) override;
    void Follow(const QvSim::BaseEntity& movement, const Vector3& offset = {}); // starts where the entity is
    void Finish(); // the entity is no more: it glides to where that was
    bool IsThere() const { return _share >= 1; }
    Vector3 Place() const { return Lerp(_from, _to, _share); } // of the entity, as it glides
    void SetOffset(const Vector3& offset) { _offset = offset; }
    void Update() override;

private:
    void TakeStep();

    const Clock* _clock = nullptr;
    const QvSim::BaseEntity* _movement = nullptr;
    Vector3 _offset; // from there to where it is seen
    Vector3 _shownOffset;
    Vector3 _from; // where it was when the entity took its last step
    Vector3 _to;
    float _share = 1; // of the way between them
};
