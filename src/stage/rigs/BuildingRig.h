#pragma once
#include "stage/crowd/ShineThrough.h"
#include "stage/rigs/Motions.h"

class ArenaBursts;

// The body of a building: drops in from above, stands, and answers with a bounce or a wobble.
class BuildingRig : public Component
{
public:
    void Inject(Container& services) override;
    void Configure(PicturePtr picture, std::shared_ptr<TintBlock> ownerColors, float height);

    void DropIn(); // half a second; then it lands
    bool HasLanded() const { return _fall <= 0; }
    virtual void StartBuildingEffect(float /*seconds*/) {} // until FinishBuildingEffect; it takes that long
    void FinishBuildingEffect();
    void StartUpgradeEffect();
    void Play(const PuppetMotion& motion); // once
    void Flash() { _puppet->Flash(); }
    void StandOut() { Object().Get<ShineThrough>()->SetEnabled(false); } // it is what matters, whoever is behind it
    void Update() override;

protected:
    ArenaBursts& Bursts() const { return *_bursts; }
    float FrameTime() const;
    bool IsShowing(const PuppetMotion& motion) const { return _puppet->Motion() == &motion; }
    void RestIn(const PuppetMotion& motion, float speed = 1); // whenever nothing else plays

private:
    void Rest();

    const class Clock* _clock = nullptr;
    ArenaBursts* _bursts = nullptr;
    Handle<Puppet> _puppet;
    const PuppetMotion* _rest = &Motions::Stand;
    float _restSpeed = 1;
    float _fall = 0; // what is left of it, 1 to 0
};

// Adds such a body below a view. Whoever stands behind it shines through. The feet are the share of its picture that
// lies below the ground line.
template <std::derived_from<BuildingRig> T = BuildingRig>
T& AddBuildingBody(SceneObject& view, float feet = 0.07f)
{
    SceneObject& body = view.AddChild("Body");
    body.Add<SpriteRenderer>().Pivot.Y = feet;
    body.Add<Puppet>();
    body.Add<ShineThrough>();
    return body.Add<T>();
}
