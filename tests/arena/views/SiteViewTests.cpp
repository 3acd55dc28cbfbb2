#include "arena/effects/ArenaScheduledGorvaldAbilityVisual.h"
#include "arena/views/ArenaCapturable.h"
#include "arena/views/ArenaGorvaldArea.h"
#include "arena/views/OwnerLook.h"
#include "arena/views/ViewTest.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/TouchArea.h"
#include "look/assets/GameAssetsScriptable.h"

using namespace QvSim;

// Online it may take seconds until anybody knows when the order acts.
TEST_F(ViewTest, AnOrderedTowerIsAnnouncedUntilItStandsOrIsRefused)
{
    const TowerSlot& slot = *World().Querier->Bases.GetTowerSlots().begin();
    ArenaTowerSlot& view = *Views->TowerSlots.Spawn(slot, true);
    const TouchArea& touch = *view.Object().Get<TouchArea>();
    const SceneObject& scaffolding = *view.Object().Find("Scaffolding");
    const auto expectAnnounced = [&](std::int64_t frame, bool isAnnounced) {
        Frame.Set(frame);
        Engine.Step();
        EXPECT_EQ(scaffolding.IsActive(), isAnnounced) << frame;
        EXPECT_EQ(touch.IsEnabled(), !isAnnounced) << frame;
    };
    for (const std::int64_t answer : {70, 0}) {
        FrameOfLastOrder.reset();
        view.PlaceScaffolding();
        expectAnnounced(7, true);
        expectAnnounced(60, true);
        FrameOfLastOrder = answer;
        expectAnnounced(61, answer != 0);
        expectAnnounced(70, answer != 0);
        expectAnnounced(71, false);
    }
}

TEST_F(ViewTest, AnOrderedPowerIsAnnouncedUntilItStrikesOrIsRefused)
{
    Scene& scene = *Engine.Scenes.Find("Views");
    for (const std::int64_t answer : {70, 0}) {
        FrameOfLastOrder.reset();
        Frame.Set(60);
        auto& order = *scene.Services().Instantiate<ArenaScheduledGorvaldAbilityVisual>(
            ArenaScheduledGorvaldAbilityVisualTemplate(), nullptr);
        order.Configure("", 2, 1);
        const Handle<SceneObject> seen = order.Object();
        const float& disc = order.Object().Find("Countdown")->Get<RingRenderer>()->Radius;
        for (int step = 0; step < 60; ++step)
            Engine.Step(0.1);
        ASSERT_TRUE(seen);
        EXPECT_GT(disc, 1) << "nobody knows yet when it strikes";
        FrameOfLastOrder = answer;
        Engine.Step(0.1);
        Engine.Step(0.1);
        EXPECT_EQ(bool(seen), answer != 0);
        Frame.Set(70);
        for (int step = 0; step < 60; ++step)
            Engine.Step(0.1);
        EXPECT_FALSE(seen);
    }
}

TEST_F(ViewTest, NoTowerHidesAGorvaldBeforeHisNexus)
{
    const Nexus& nexus = *World().Querier->Bases.TryGetNexus(2);
    const Vector3 home = Views->Nexii.Spawn(nexus, false)->Object().Position();
    const Vector3 left = ArenaGorvaldArea::StandingPlace(home, *Views);
    ArenaTowerSlot& slot = *Views->TowerSlots.Spawn(*World().Querier->Bases.GetTowerSlots().begin(), true);
    slot.Object().SetPosition(left - Vector3{1, 0, 1}); // towards the camera
    EXPECT_GT(Distance(ArenaGorvaldArea::StandingPlace(home, *Views), left), 1.5f);
    slot.Object().SetPosition(left + Vector3{1, 0, 1});
    EXPECT_EQ(ArenaGorvaldArea::StandingPlace(home, *Views), left) << "it stands behind him";
}

TEST_F(ViewTest, SlugsWearTheColorsOfTheirPlayerAndOfTheirTeam)
{
    Colors.ColorTexture = Color::Hex(0x123456); // the team's; the player has others
    const OwnerLook look = OwnerLook::Of(AddSlug().Owner(), Engine.Scenes.Find("Views")->Services());
    EXPECT_EQ(look.Tint->Player, TeamColor().ColorTexture);
    EXPECT_EQ(look.Tint->Team, Colors.ColorTexture);
}

TEST_F(ViewTest, SlotsWearTheColorsOfWhomTheyAreFor)
{
    SimTeam& home = *Teams().GetSimTeam(TeamNumber::HomeTeam);
    SimTeam& away = *Teams().GetSimTeam(TeamNumber::AwayTeam);
    struct Case {
        SimTeam* Team;
        int ForPlayer;
        const TeamColor* Colors;
    };
    TowerSlot& slot = *World().Querier->Bases.GetTowerSlots().begin();
    ArenaTowerSlot& view = *Views->TowerSlots.Spawn(slot, true);
    const TeamColorScriptable& colors = view.Object().Services().Get<GameAssetsScriptable>().TeamColors;
    const SpriteRenderer& plate = *view.Object().Find("Plate")->Get<SpriteRenderer>();
    for (const Case& c :
         {Case{&home, 1, &colors.HomePlayerColors[0]}, Case{&home, 2, &colors.HomePlayerColors[1]},
          Case{nullptr, 2, nullptr}, Case{&away, 2, &colors.GenericAwayTeamColors}, Case{&away, 0, &Colors}}) {
        slot.LockedToPlayerNumOnTeam = c.ForPlayer;
        view.CapturedBy(c.Team);
        EXPECT_EQ(plate.OwnerColors != nullptr, c.Colors != nullptr);
        if (c.Colors && plate.OwnerColors)
            EXPECT_EQ(plate.OwnerColors->Team, c.Colors->ColorTexture) << c.ForPlayer;
    }
}

TEST_F(ViewTest, SitesShowWhoTakesThemAlsoWhenOthersGoOn)
{
    TowerSlot& slot = *World().Querier->Bases.GetTowerSlots().begin();
    const ArenaCapturable& ring = *Views->TowerSlots.Spawn(slot, true)->Object().Get<ArenaCapturable>();
    SimTeam& team = *Teams().GetSimTeam(TeamNumber::HomeTeam);
    slot.CapturingOwner = nullptr;
    slot.CanBeCaptured = true;
    slot.IncrementCapture(team, 1, 1);
    Engine.Step();
    EXPECT_EQ(ring.Tint, OwnerLook::Nobody().ColorChromeStrong) << "no slug is there";

    AddSlug();
    slot.IncrementCapture(team, 1, 1);
    Engine.Step();
    EXPECT_EQ(ring.Tint, OwnerLook::Nobody().ColorChromeStrong) << "one effort has one colour";
    slot.UpdateCapture(0);
    slot.UpdateCapture(1);
    Engine.Step();
    slot.IncrementCapture(team, 1, 1);
    Engine.Step();
    EXPECT_EQ(ring.Tint, Colors.ColorChromeStrong);
}

TEST_F(ViewTest, GeysersTakeDropsOnTheirWater)
{
    ResourceGeyser& geyser = *World().Querier->Resources.AllResourceGeysers().begin();
    geyser.Size = ResourcePatchAmount::Large;
    const SceneObject& view = Views->Geysers.Spawn(geyser, true)->Object();
    const float water = 0.75f * view.Find("Body")->Get<SpriteRenderer>()->Height;
    EXPECT_TRUE(view.Get<TouchArea>()->Find({view.Position() + Vector3{-9, water, 0}, {1, 0, 0}}));
}

TEST(ResourcePatchView, ShrinksAsItIsUsedUp)
{
    struct Case {
        int Amount;
        float Scale;
    };
    for (Case c : {Case{0, 0}, Case{1, 0.3f}, Case{100, 0.3f}, Case{101, 0.5f}, Case{500, 0.8f}, Case{501, 1.2f}})
        EXPECT_EQ(ArenaResourcePatch::ScaleOf(c.Amount), c.Scale) << c.Amount;
}
