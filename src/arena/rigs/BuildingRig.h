#pragma once
#include "engine/animation/Puppet.h"

// The body of a building: drops in from above, stands, and answers with a bounce or a wobble.
class BuildingRig final : public Component
{
public:
    void Inject(Container& services) override;
    void Configure(PicturePtr picture, std::shared_ptr<TintBlock> ownerColors, float height);

    void DropIn(); // half a second; then it lands
    bool HasLanded() const { return _fall <= 0; }
    void Play(const PuppetMotion& motion);
    void SetBusy(bool isBusy); // it rocks while it works
    void Flash() { _puppet->Flash(Color::Hex(0xff8a7a)); }
    void Update() override;

private:
    const class Clock* _clock = nullptr;
    Handle<Puppet> _puppet;
    float _fall = 0; // what is left of it, 1 to 0
    bool _isBusy = false;
};

// Adds such a body below a view. The feet are the share of its picture that lies below the ground line.
BuildingRig& AddBuildingBody(SceneObject& view, float feet);
