#pragma once
#include "engine/container/Template.h"
#include "engine/framework/ConfigurableBehaviour.h"
#include "stage/rigs/ArenaDeltaTime.h"
#include "stage/rigs/ArenaGorvaldDirectorGroups.h"
#include "stage/rigs/RigAnimator.h"

class ArenaAssetLibrary;
class ArenaBursts;
class Camera;
class Puppet;
struct TeamColor;

struct ArenaGorvaldRigConfig {
    std::string ResourceId;                        // of the Gorvald
    Observable<ArenaDeltaTime> DoUpdateAppearance; // when it goes on from one state to the next
    const ::TeamColor* PlayerColor = nullptr;
    const ::TeamColor* TeamColor = nullptr; // none: the player's
};

// The moving body of a Gorvald, from where it appears to where it leaves: each place has a new one. It can leave on its
// own, when its view is gone. Comes from a pool: see LifecycleFactory.
class ArenaGorvaldRig final : public ConfigurableBehaviour<ArenaGorvaldRigConfig, ArenaGorvaldRig>
{
public:
    using DisappearType = ArenaGorvaldBodyDirectorGroup::DisappearType;

    // Set by the template.
    Handle<SceneObject> PositionBeneathControlPoint; // stands where its flag does
    RigAnimator ArenaGorvaldAnimator;                // no Gorvald of ours has one

    void DoAppear();
    void SetDirection(const Vector3& directionNormalized);
    void SetFlagPosition(const Vector3& position) { _lastFlagPosition = position; }
    void PlayAnimUseAbility();
    void PlayAnimTakeDamage();
    Task<> DisappearThenFinish(DisappearType type);     // ends with a later step of the battle
    void Finish() { FinishCurrentLifecycleInternal(); } // back into its pool

    void Inject(Container& services) override;

private:
    void DoInit() override;
    void DoConfigure(const ConfigRequest<ArenaGorvaldRigConfig>& request,
                     const Lifecycle<ArenaGorvaldRig>& lifecycle) override;
    void UpdateAppearance();
    void MoveMarker();
    void FinishOnceDisappeared();
    using Category = ArenaGorvaldBodyDirectorGroup::SpecialSequenceCategory;
    bool TryPlay(PlayableDirectorUtility& body, NameKey usual, Category category, DisappearType type = {});
    void PlayOnAllBodies(NameKey usual, Category category);

    ArenaAssetLibrary* _pictures = nullptr;
    Camera* _camera = nullptr;
    ArenaBursts* _bursts = nullptr;
    Puppet* _puppet = nullptr; // of the same object
    std::vector<PlayableDirectorUtility> _bodyDirectorUtilities;
    std::vector<PlayableDirectorUtility> _fxDirectorUtilities;
    struct SpecialSequence {
        NameKey Key;
        Category Category;
        DisappearType Disappear;
    };
    std::vector<SpecialSequence> _specialSequences;
    std::optional<Vector3> _lastFlagPosition;
    std::optional<TaskSource<>> _disappearing;
};
Template ArenaGorvaldRigTemplate();
