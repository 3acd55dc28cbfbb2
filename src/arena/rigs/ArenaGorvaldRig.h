#pragma once
#include "engine/animation/Puppet.h"
#include "engine/container/Template.h"

class ArenaBursts;

// The body of a Gorvald, from where it appears to where it leaves. It can leave on its own, when its view is gone.
class ArenaGorvaldRig final : public Component
{
public:
    enum class DisappearType { BeginningTeleport, Destroyed };

    void Inject(Container& services) override;
    void Configure(const std::string& gorvaldId, std::shared_ptr<TintBlock> ownerColors); // and appears

    void SetDirection(const Vector3& directionNormalized);
    void PlayAnimUseAbility();
    void PlayAnimTakeDamage();
    void DisappearThenFinish(DisappearType type); // destroys its object at the end

    void Update() override;

private:
    Container* _services = nullptr;
    ArenaBursts* _bursts = nullptr;
    Handle<Puppet> _puppet;
    bool _isLeaving = false;
};
Template ArenaGorvaldRigTemplate();
