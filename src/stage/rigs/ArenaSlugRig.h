#pragma once
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "engine/math/Color.h"
#include "stage/rigs/ArenaDeltaTime.h"
#include "stage/rigs/ArenaUnitDirectorGroups.h"
#include "stage/rigs/RigAnimator.h"

class ArenaAssetLibrary;
class ArenaSlugSkeletonController;
class SpriteRenderer;
struct TeamColor;
namespace QvSim
{
struct Damage;
}

struct ArenaSlugRigConfig {
    std::string ResourceId;                        // of the slug
    Observable<ArenaDeltaTime> DoUpdateAppearance; // when it goes on from one state to the next
    const ::TeamColor* PlayerColor = nullptr;
    const ::TeamColor* TeamColor = nullptr; // none: the player's
};

// The moving body of a slug, in battles and wherever else slugs are seen. Comes from a pool: see LifecycleFactory.
// It walks and rests by itself, as fast as it is told to be; a cycle of either is played to its end.
class ArenaSlugRig final : public ConfigurableBehaviour<ArenaSlugRigConfig, ArenaSlugRig>
{
public:
    // Set by the template.
    float IdleAnimSpeedThreshold = 0.05f; // at or below it stands
    float MinMarchAnimSpeed = 0.1f;
    float SpeedRequirementForRotation = 0.2f; // of what follows: slower ones keep facing where they did
    RigAnimator ArenaSlugAnimator;            // no slug of ours has one

    const Vector3& DirectionNormalized() const { return _directionNormalized; } // where it faces
    void InitialFaceDirection(const Vector3& direction);
    void SetMovement(const Vector3& direction, float speed); // each frame; in tiles a second
    void PlayAnimSpawn();
    void PlayAnimUseAbility(const Vector3& direction);
    void PlayAnimTakeDamage(const QvSim::Damage& damage, const Color& light = Colors::White);
    void PlayAnimDeath();   // and nothing by itself after it
    void PlayAnimVictory(); // over and over, like the next two
    void PlayAnimIdle();
    void PlayAnimMarch();
    bool IsDying() const;                               // and not yet at the end of it
    void Finish() { FinishCurrentLifecycleInternal(); } // back into its pool

    void Inject(Container& services) override;

private:
    using Directors = PlayableDirectorUtility;
    void DoInit() override;
    void DoConfigure(const ConfigRequest<ArenaSlugRigConfig>& request,
                     const Lifecycle<ArenaSlugRig>& lifecycle) override;
    void UpdateAppearance();
    void UpdateState(Directors& body);
    void AdjustSpeed(Directors& body, const ArenaUnitBodyDirectorGroup& group) const;
    void PlaySpecifiedAnim(Directors& body, NameKey state);

    ArenaAssetLibrary* _pictures = nullptr;
    ArenaSlugSkeletonController* _skeleton = nullptr; // of the same object
    SpriteRenderer* _ghost = nullptr;
    std::vector<ArenaUnitBodyDirectorGroup*> _bodyGroups;
    std::vector<Directors> _bodyDirectorUtilities; // one for each of these
    std::vector<Directors> _fxDirectorUtilities;
    Vector3 _directionNormalized{1, 0, 0};
    float _savedSpeed = 0;
    bool _idleSpeedReached = false;
    bool _loopAnimation = true; // or else the present cycle is the last one
};
Template ArenaSlugRigTemplate();
