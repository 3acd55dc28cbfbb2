#pragma once
#include "stage/rigs/Motions.h"

class ArenaBursts;
class ICrowd;

// The body of a building: drops in from above, stands, and answers with a bounce or a wobble. Whoever walks behind it
// shines through.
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
    void StandOut() { _crowd = nullptr; } // from now on it is what matters, whoever is behind it
    void Update() override;

protected:
    ArenaBursts& Bursts() const { return *_bursts; }
    float FrameTime() const;
    bool IsShowing(const PuppetMotion& motion) const { return _puppet->Motion() == &motion; }
    void RestIn(const PuppetMotion& motion, float speed = 1); // whenever nothing else plays

private:
    void Rest();
    bool HidesSomebody() const;

    const class Clock* _clock = nullptr;
    const class Camera* _camera = nullptr;
    const ICrowd* _crowd = nullptr; // or none
    ArenaBursts* _bursts = nullptr;
    Handle<Puppet> _puppet;
    const PuppetMotion* _rest = &Motions::Stand;
    float _restSpeed = 1;
    float _fall = 0;     // what is left of it, 1 to 0
    float _nextLook = 0; // in seconds
    bool _isSeeThrough = false;
};

// Adds such a body below a view. The feet are the share of its picture that lies below the ground line.
template <std::derived_from<BuildingRig> T = BuildingRig>
T& AddBuildingBody(SceneObject& view, float feet = 0.07f)
{
    SceneObject& body = view.AddChild("Body");
    body.Add<SpriteRenderer>().Pivot.Y = feet;
    body.Add<Puppet>();
    return body.Add<T>();
}
