#include "arena/views/ViewTest.h"
#include "stage/rigs/ArenaGorvaldRig.h"
#include "stage/rigs/ArenaSlugRig.h"
#include "stage/rigs/DefenseTowerRig.h"
#include "stage/rigs/SlugTowerRig.h"

struct Rigs : ViewTest {
    template <class T>
    T& Take(std::string resourceId)
    {
        return *Engine.Scenes.Find("Views")->Services().Get<Factory<T, typename T::Config>>().Create(
            {std::move(resourceId), Steps, &Colors});
    }
    // The battle's steps, and what the rig shows after the last one.
    const PuppetMotion* After(const Component& rig, double seconds)
    {
        for (double time = 0; time < seconds - 0.01; time += 0.1) {
            Engine.Step(0.1);
            Steps.Publish({Fixed::Ratio(1, 10)});
        }
        Engine.Step(0.001);
        return rig.Object().Get<Puppet>()->Motion();
    }
};

TEST_F(Rigs, SlugsGoOverFromWalkToRestAtTheEndOfACycle)
{
    ArenaSlugRig& slug = Take<ArenaSlugRig>("slug_cinder");
    slug.SetMovement({0, 0, 1}, 2);
    EXPECT_EQ(After(slug, 0.2), &Motions::SlugSpawn) << "nothing cuts it short";
    EXPECT_EQ(After(slug, 0.6), &Motions::Walk);
    EXPECT_EQ(After(slug, 3), &Motions::Walk);

    slug.SetMovement(slug.DirectionNormalized(), 0);
    EXPECT_EQ(After(slug, 0.1), &Motions::Walk) << "the last steps";
    EXPECT_EQ(After(slug, Motions::Walk.Duration() + 0.2), &Motions::Rest);

    slug.PlayAnimUseAbility({1, 0, 0});
    EXPECT_EQ(After(slug, 0.1), &Motions::Lunge);
    EXPECT_EQ(slug.DirectionNormalized(), (Vector3{1, 0, 0}));
    EXPECT_EQ(After(slug, 0.5), &Motions::Walk) << "also when it stands";
    EXPECT_EQ(After(slug, Motions::Walk.Duration() + 0.2), &Motions::Rest);
    slug.PlayAnimUseAbility({1, 0, 0});
    EXPECT_EQ(After(slug, 0.1), &Motions::Hop) << "attacks take turns";

    slug.PlayAnimDeath();
    EXPECT_TRUE(slug.IsDying());
    EXPECT_EQ(After(slug, 5), &Motions::SlugDeath) << "for good";
    EXPECT_FALSE(slug.IsDying());
    slug.Finish();
    EXPECT_FALSE(slug.Object().IsActive());
    EXPECT_EQ(&Take<ArenaSlugRig>("slug_mender"), &slug) << "out of the pool";
    EXPECT_EQ(After(slug, 0.1), &Motions::SlugSpawn);
}

TEST_F(Rigs, TellAnAnimatorOfAttacksThatTheTemplateHasDrawn)
{
    const auto clip = std::make_shared<const AnimationClip>(AnimationClip{"BasicUnitPlaceholderAttack", 1, {}});
    const auto states = std::make_shared<const AnimatorStates>(AnimatorStates{
        {{"Walk", clip, true}, {"Attack", clip}}, {{"Walk", "Attack", AnimatorStates::When::Triggered, "attack"}}});
    ArenaSlugRig& slug = Take<ArenaSlugRig>("slug_cinder");
    auto& animator = slug.Object().AddChild("Model").Add<Animator>(states);
    slug.ArenaSlugAnimator.Animator = animator;
    slug.PlayAnimUseAbility({1, 0, 0});
    After(slug, 0.2);
    EXPECT_EQ(animator.StateName(), "Walk");
    animator.Replaced = {{"BasicUnitPlaceholderAttack", clip}};
    slug.PlayAnimUseAbility({1, 0, 0});
    After(slug, 0.2);
    EXPECT_EQ(animator.StateName(), "Attack");
}

TEST_F(Rigs, GorvaldsLeaveInTheirOwnTimeAndFinish)
{
    using DisappearType = ArenaGorvaldRig::DisappearType;
    struct Case {
        DisappearType Type;
        const PuppetMotion* Shown;
    };
    for (Case c :
         {Case{DisappearType::BeginningTeleport, &Motions::Teleport}, Case{DisappearType::Destroyed, &Motions::Fall}}) {
        ArenaGorvaldRig& gorvald = Take<ArenaGorvaldRig>("gorvald_boots");
        EXPECT_EQ(After(gorvald, 0.1), &Motions::Idle);
        gorvald.DoAppear();
        EXPECT_EQ(After(gorvald, 0.1), &Motions::Appear);
        EXPECT_EQ(After(gorvald, 0.6), &Motions::Idle);
        gorvald.PlayAnimUseAbility();
        EXPECT_EQ(After(gorvald, 0.1), &Motions::Cast);
        gorvald.PlayAnimTakeDamage();
        EXPECT_EQ(After(gorvald, 0.1), &Motions::Recoil);

        const Task<> disappeared = gorvald.DisappearThenFinish(c.Type);
        EXPECT_FALSE(disappeared.HasEnded());
        EXPECT_EQ(After(gorvald, 0.1), c.Shown);
        After(gorvald, 1.5);
        EXPECT_EQ(disappeared.Status(), TaskStatus::Completed);
        EXPECT_FALSE(gorvald.Object().IsActive());
    }
}

TEST_F(Rigs, TowersRiseWhileTheyAreBuilt)
{
    SceneObject& field = Engine.Scenes.Find("Views")->AddObject("Field");
    auto& slugTower = AddBuildingBody<SlugTowerRig>(field);
    auto& defenseTower = AddBuildingBody<DefenseTowerRig>(field);
    slugTower.StartBuildingEffect(4);
    defenseTower.StartBuildingEffect(4);
    EXPECT_EQ(After(slugTower, 0.1), &Motions::TowerActivation);
    EXPECT_EQ(slugTower.Object().Get<Puppet>()->Speed, 0.25f) << "as long as it is built";
    EXPECT_EQ(After(defenseTower, 0.1), &Motions::TowerDefenceIntro);
    EXPECT_EQ(defenseTower.Object().Get<Puppet>()->Speed, 0.1f) << "however long it is built";

    slugTower.FinishBuildingEffect();
    EXPECT_EQ(After(slugTower, 0.1), &Motions::Bounce);
    EXPECT_EQ(slugTower.Object().Get<Puppet>()->Speed, 1);
    EXPECT_EQ(After(slugTower, 1), &Motions::Stand);
    slugTower.StartTrainingSlugs();
    slugTower.StartUpgradeEffect();
    EXPECT_EQ(After(slugTower, 0.1), &Motions::Bounce);
    EXPECT_EQ(After(slugTower, 1), &Motions::Train);
    slugTower.FinishTrainingSlugs();
    EXPECT_EQ(After(slugTower, 0.1), &Motions::Stand);
}

TEST_F(Rigs, AGorvaldsViewMayEndWhileItsOldBodyIsStillLeaving)
{
    const QvSim::Gorvald& gorvald = *World().Querier->Bases.GetAllGorvalds().begin();
    ArenaGorvald& view = *Views->Gorvalds.Spawn(gorvald, false);
    const auto bodies = [&view] { return view.Object().GetAllBelow<ArenaGorvaldRig>().size(); };
    After(*view.Object().GetBelow<ArenaGorvaldRig>(), 1);
    const FixedVector2 place{Fixed(12), Fixed(7)};
    view.MoveToPosition(place);
    EXPECT_EQ(bodies(), 0u) << "it leaves on its own";
    for (int i = 0; i < 10; ++i) {
        Engine.Step(0.1);
        Steps.Publish({});
    }
    Engine.Step(0.1);
    EXPECT_EQ(bodies(), 1u);
    EXPECT_EQ(view.Object().Position(), (Vector3{12, 0, 7}));

    view.MoveToPosition(place);
    Views->Gorvalds.Destroy(gorvald.Ref.GlobalId);
    EXPECT_EQ(Views->Gorvalds.Spawn(gorvald, false), &view) << "out of the pool";
    for (int i = 0; i < 10; ++i) {
        Engine.Step(0.1);
        Steps.Publish({});
    }
    EXPECT_EQ(bodies(), 1u);
}
