#include "arena/battle/PresentationManager.h"
#include "arena/views/ArenaGorvald.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/ArenaUnitStatusEffects.h"
#include "arena/views/ViewTest.h"
#include "stage/crowd/Crowd.h"
#include "stage/crowd/CrowdMember.h"
#include "stage/rigs/ArenaSlugSkeletonController.h"
#include "stage/rigs/BuildingRig.h"

using namespace QvSim;

TEST(HealthNotches, ShareOutTheHealth)
{
    const HealthNotches notches(23, 5);
    EXPECT_EQ(notches.Count, 5);
    EXPECT_FLOAT_EQ(notches.ShareOf(0), 5 / 23.0f);
    EXPECT_FLOAT_EQ(notches.ShareOf(4), 3 / 23.0f) << "the last one is narrower";
    struct Case {
        int Notch;
        float Health, Fill;
    };
    for (Case c :
         {Case{0, 2, 0.4f}, Case{1, 2, 0}, Case{0, 9, 1}, Case{4, 20, 0}, Case{4, 21.5f, 0.5f}, Case{4, 23, 1}})
        EXPECT_NEAR(notches.FillOf(c.Notch, c.Health), c.Fill, 0.001f) << c.Notch << " at " << c.Health;
}

TEST(SlugRig, FacesWhereItGoesOnTheScreen)
{
    using enum ArenaSlugSkeletonController::AnimFacingDir;
    struct Case {
        float Angle; // 0 is left, 90 up
        ArenaSlugSkeletonController::AnimFacingDir Facing;
    };
    for (Case c :
         {Case{90, North}, Case{110, NorthEast}, Case{170, SouthEast}, Case{250, SouthEast}, Case{251, South},
          Case{290, South}, Case{291, SouthWest}, Case{10, SouthWest}, Case{11, NorthWest}, Case{70, NorthWest}})
        EXPECT_EQ(ArenaSlugSkeletonController::FacingAt(c.Angle), c.Facing) << c.Angle;
}

using UnitViews = ViewTest;

TEST_F(UnitViews, ShowTheirHealthAfterTheFirstHit)
{
    auto& bar = Engine.Scenes.Find("Views")->AddObject("Bar").Add<ArenaUnitHealthBar>();
    for (const int maxHealth : {2, 20}) {
        Destructible body;
        body.Configure(maxHealth);
        bar.Configure({.Body = &body, .Colors = &Colors});
        EXPECT_FALSE(bar.Shown().Health) << "unhurt";
        body.SetHealth(1);
        bar.Refresh();
        EXPECT_TRUE(bar.Shown().Health) << maxHealth;
        body.SetHealth(maxHealth);
        bar.Refresh();
        EXPECT_FALSE(bar.Shown().Health) << "healed";
    }
}

TEST_F(UnitViews, InACrowdSayLittleFromAfar)
{
    auto& bar = Engine.Scenes.Find("Views")->AddObject("Bar").Add<ArenaUnitHealthBar>();
    bar.IsQuiet = true;
    Destructible body;
    body.Configure(30);
    bar.Configure({.Body = &body, .Colors = &Colors, .Level = 2, .Rank = 1});
    const Vector3 forward{1, -1, 1};
    const auto lookFrom = [&](float distance) {
        Engine.Scenes.Find("Views")->Services().Get<Camera>().FieldOfView = 10;
        Engine.Scenes.Find("Views")->Services().Get<Camera>().Aim(-Normalized(forward) * distance, forward);
        Engine.Step(0.1);
    };
    struct Case {
        float Distance;
        int Health;
        bool HasJustFought, ShowsHealth, ShowsLevel;
    };
    for (const Case& c : {Case{100, 20, false, false, false}, Case{100, 10, false, true, false},
                          Case{10, 20, false, true, true}, Case{10, 20, true, true, false}}) {
        body.SetHealth(c.Health);
        bar.Refresh();
        lookFrom(c.Distance);
        Engine.Step(3);
        if (c.HasJustFought)
            bar.NoteFight();
        EXPECT_EQ(bar.Shown().Health, c.ShowsHealth) << c.Health << " from " << c.Distance;
        EXPECT_EQ(bar.Shown().Level, c.ShowsLevel) << c.Health << " from " << c.Distance;
        EXPECT_EQ(bar.Shown().Rank, c.ShowsLevel) << "as its level";
    }
}

TEST_F(UnitViews, ComeWithTheirUnitsUntilTheBattleHasEnded)
{
    auto& presentations = Engine.Scenes.Find("Views")->AddObject("Presentations").Add<PresentationManager>();
    const QvSim::UnitAgent& slug = AddSlug();
    const Subject<ArenaDeltaTime> beforeEvents, afterEvents;
    const TaskSource<ArenaCompletionResult> left, won;
    presentations.Configure(PresentationManager::Config{beforeEvents, afterEvents, left.Task()});
    left.TryCancel();
    beforeEvents.Publish({});
    EXPECT_TRUE(Views->Slugs.TryGet(slug)) << "nobody has won yet";

    presentations.Configure(PresentationManager::Config{beforeEvents, afterEvents, won.Task()});
    Views->Slugs.DestroyAllBut([](std::uint64_t) { return false; });
    won.TryComplete(ArenaCompletionResult::Normal);
    beforeEvents.Publish({});
    EXPECT_FALSE(Views->Slugs.TryGet(slug));
}

TEST_F(UnitViews, AreSeenDyingBeforeTheyAreUsedAgain)
{
    UnitAgent& slug = AddSlug();
    ArenaSlug& view = *Views->Slugs.Spawn(slug, false);
    Engine.Step(1);
    view.PlayDeathSpecialEffects();
    Views->Slugs.Destroy(slug.Ref.GlobalId);
    EXPECT_EQ(view.CurrentUnit(), nullptr) << "the battle may use it again";
    EXPECT_TRUE(view.Object().IsActive());
    for (int i = 0; i < 12; ++i)
        Engine.Step(0.1);
    EXPECT_FALSE(view.Object().IsActive());
    EXPECT_EQ(Views->Slugs.Spawn(slug, false), &view) << "out of the pool";
}

TEST_F(UnitViews, LeaveNothingOnTheGroundWhileTheBattleStillKeepsTheDead)
{
    UnitAgent& slug = AddSlug();
    ArenaSlug& view = *Views->Slugs.Spawn(slug, false);
    const CrowdMember& patch = *view.Object().Get<CrowdMember>();
    const auto& icons = *view.Object().GetBelow<ArenaUnitStatusEffects>(true);
    const StatusEffectDI burning(*Library().StatusEffects.TryGet("burning"), 1);
    slug.StatusEffects.Add({}, burning, 5, 1);
    view.AddStatusEffect(burning);
    EXPECT_TRUE(icons.IsEnabled());
    Engine.Step(1);
    slug.Body.SetHealth(0);
    view.PlayDeathSpecialEffects();
    view.AddStatusEffect(burning); // areas go on working on it
    Engine.Step(0.1);
    EXPECT_TRUE(view.Object().IsActive()) << "it is seen dying";
    EXPECT_FALSE(patch.IsEnabled());
    EXPECT_FALSE(icons.IsEnabled());
    for (int i = 0; i < 12; ++i)
        Engine.Step(0.1);
    EXPECT_FALSE(view.Object().IsActive());

    Views->Slugs.Destroy(slug.Ref.GlobalId);
    slug.Body.SetHealth(1);
    EXPECT_EQ(Views->Slugs.Spawn(slug, false), &view) << "out of the pool";
    EXPECT_TRUE(view.Object().IsActive());
    EXPECT_TRUE(patch.IsEnabled());
}

TEST_F(UnitViews, GlideEvenlyWhileTheBattleMovesInSteps)
{
    UnitAgent& slug = AddSlug();
    const ArenaSlug& view = *Views->Slugs.Spawn(slug, false);
    const Fixed step = Fixed::Ratio(1, 5); // two tiles a second
    float last = view.Object().Position().X, slowest = 1, fastest = 0;
    for (int frame = 0; frame < 60; ++frame) {
        if (frame % 6 == 0)
            slug.Position.X += step;
        Engine.Step(1 / 60.0);
        const float moved = view.Object().Position().X - last;
        last += moved;
        if (frame < 12)
            continue; // it gets going
        slowest = std::min(slowest, moved);
        fastest = std::max(fastest, moved);
    }
    EXPECT_NEAR(slowest, 2 / 60.0, 0.004);
    EXPECT_NEAR(fastest, 2 / 60.0, 0.004);
    EXPECT_NEAR(last, slug.Position.X.ToFloat(), 0.25) << "not far behind";
}

TEST_F(UnitViews, ShineThroughTheBuildingsThatHideThem)
{
    UnitAgent& slug = AddSlug();
    Views->Slugs.Spawn(slug, false);
    Engine.Scenes.Find("Views")->Services().Get<Camera>().Aim({-40, 50, -45}, {1, -1, 1});
    SceneObject& place = Engine.Scenes.Find("Views")->AddObject("Place");
    place.SetPosition({10, 0, 5});
    auto& tower = AddBuildingBody(place);
    tower.Configure(Engine.Assets.Get<Picture>("Pictures/buildings/nexus"), nullptr, 2);
    struct Case {
        int X, Z;
        bool IsHidden;
    };
    for (Case c : {Case{11, 6, true}, Case{9, 4, false}, Case{13, 3, false}}) {
        slug.Position = {c.X, c.Z};
        for (int i = 0; i < 20; ++i)
            Engine.Step(0.1);
        EXPECT_EQ(tower.Object().Get<ShineThrough>()->IsVisible(), c.IsHidden) << c.X << ", " << c.Z;
    }
}

TEST_F(UnitViews, AreSeenBesideAGorvaldWhomTheyStandBehind)
{
    auto& camera = Engine.Scenes.Find("Views")->Services().Get<Camera>();
    camera.Aim({-40, 50, -45}, {1, -1, 1});
    const ArenaGorvald& gorvald = *Views->Gorvalds.Spawn(*World().Querier->Bases.GetAllGorvalds().begin(), false);
    const Vector3 place = gorvald.Object().Position();
    UnitAgent& slug = AddSlug();
    slug.Position = {Fixed::Ratio(int(place.X * 10) + 8, 10), Fixed::Ratio(int(place.Z * 10) + 7, 10)};
    const ArenaSlug& view = *Views->Slugs.Spawn(slug, false);
    for (int i = 0; i < 20; ++i)
        Engine.Step(0.1);
    const Vector2 way = *camera.WorldToScreen(view.Object().Position()) - *camera.WorldToScreen(place);
    EXPECT_GT(Magnitude(way) / camera.View().PixelsPerUnit(camera.View().Depth(place)), 1.2f);
}
