#include "arena/battle/ArenaObjectManager.h"
#include "arena/views/ArenaUnitHealthBar.h"
#include "arena/views/ArenaVisualizedNavPath.h"
#include "arena/views/IArenaAlerts.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/sound/SoundSwitches.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/ScreenPoint.h"
#include "engine/ui/Text.h"
#include "hud/HudGame.h"
#include "hud/buttons/DragOutButton.h"
#include "hud/feedback/ArenaGorvaldMarkers.h"
#include "hud/feedback/TextFeedbackManager.h"
#include "hud/menus/ArenaUIMenu.h"
#include "hud/plates/FieldRoom.h"
#include "look/parts/KindName.h"
#include "look/windows/DismissableOverlayManager.h"
#include "look/windows/SimpleUIErrorModal.h"
#include "sim/commands/ExecuteCommands.h"
#include "sim/components/AbilityInstances.h"
#include "sim/entities/Nexus.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/input/GroundPoint.h"

#include <list>

using namespace QvSim;

namespace
{
struct BattleHud : HudGame {
    // Every text within its rectangle, everything to press as large as a thumb, and all of it on the screen.
    void ExpectGoodManners(const std::string& when)
    {
        const Rectangle screen{0, 0, 844, 390};
        for (const ScreenCanvas& canvas : Engine.Scenes.Live<ScreenCanvas>()) {
            for (const Text* text : canvas.Object().GetAllBelow<Text>()) {
                EXPECT_LE(text->Size().X, text->Rect().Size().X + 1) << when << ": " << text->Get();
                EXPECT_LE(text->Size().Y, text->Rect().Size().Y + 2) << when << ": " << text->Get();
            }
            const auto expectReachable = [&](const Component& part) {
                const Rectangle seen = PixelArea(part.Rect());
                EXPECT_GE(std::min(seen.Width, seen.Height), 44) << when << ": " << part.Object().Path();
                EXPECT_EQ(Intersection(seen, screen), seen) << when << ": " << part.Object().Path();
            };
            for (const Button* button : canvas.Object().GetAllBelow<Button>())
                expectReachable(*button);
            for (const DragOutButton* button : canvas.Object().GetAllBelow<DragOutButton>())
                expectReachable(*button);
        }
    }
    bool IsHeard(const std::string& sound)
    {
        return Engine.Assets.Get<AudioClip>("Sounds/" + sound).use_count() > 2; // beside the store and this question
    }
};
} // namespace

TEST_F(BattleHud, EscapePausesAndGoesOnAndGivingUpEndsTheBattle)
{
    const auto& isPaused = Get<ArenaObservables>().IsSimPaused();
    Tap(Slot());
    EXPECT_FALSE(IsHeard("back"));
    Player.Press(Key::Escape);
    EXPECT_TRUE(IsHeard("back"));
    EXPECT_TRUE(isPaused.Value());
    EXPECT_FALSE(IsMenuOpen());
    Player.Press(Key::Escape);
    EXPECT_FALSE(isPaused.Value());

    Get<ArenaGameTimer>().SetElapsedSeconds(65);
    EXPECT_EQ(Player.TextOf("Battle/Timer"), "1:05");

    Player.Press("Battle/Pause");
    const auto& switches = Get<SoundSwitches>();
    Player.Press("Settings/Music");
    EXPECT_TRUE(!switches.IsMusicOn() && switches.IsSoundOn());
    Player.Press("Settings/Sound");
    EXPECT_TRUE(!switches.IsMusicOn() && !switches.IsSoundOn());
    Player.Press("Settings/Help");
    Player.Press(Key::Escape);
    EXPECT_FALSE(Player.Find("Safe/Border").IsActive());
    EXPECT_TRUE(isPaused.Value()) << "it only closed the help";
    Player.Press("PauseMenu/Forfeit");
    EXPECT_TRUE(Player.Find("PauseMenu/Question").IsActive());
    EXPECT_FALSE(Get<ArenaObservables>().IsGameOver().Value());
    Play(0.6);
    Player.Press("PauseMenu/Forfeit");
    Play();
    EXPECT_EQ(Player.TextOf("GameOver"), "Defeat!");
    EXPECT_TRUE(Player.Find("Buttons/Retry").IsActive());
    EXPECT_FALSE(isPaused.Value()) << "there is nothing left to pause";
    Player.Press(Key::Escape);
    EXPECT_TRUE(Player.Find("GameOver").IsActive()) << "nobody has seen it yet";
    Play(1);
    Player.Press(Key::Escape);
    Play();
    EXPECT_TRUE(Engine.Scenes.Find("SceneApp")->Services().Get<ISceneManager>().IsSwitching() ||
                !Engine.Scenes.Find("SceneArena"))
        << "it leads home";
}

TEST_F(BattleHud, NothingHidesTheNexusThatFalls)
{
    Tap(Slot());
    Get<ArenaObservables>().SetPerformingMatchEndSequence(true);
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Loss});
    EXPECT_FALSE(IsMenuOpen());
    EXPECT_FALSE(Player.Find("Battle").IsActive());
}

TEST_F(BattleHud, AMatchThatEndsClosesThePause)
{
    Player.Press("Battle/Pause");
    Player.Press("Settings/Help");
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Loss});
    EXPECT_FALSE(Player.Find("PauseMenu").IsActive());
    EXPECT_FALSE(Player.Find("Safe/Border").IsActive());
}

TEST_F(BattleHud, AnAlertSaysOnceWhatIsAttackedAndLeadsThere)
{
    const auto hit = [this](int team) {
        World().Querier->Bases.TryGetNexus(team)->Body.ReceiveDamage(Damage(1, 0, 0, 0, 0, 0));
        Play(0.1);
    };
    const auto alerts = [this] {
        std::string said;
        for (const Button* button : Player.Find("HUD").GetAllBelow<Button>(true))
            if (button->Object().Name == "Alert")
                said += button->Object().GetBelow<Text>(true)->Get() + " ";
        return said;
    };
    auto& view = Get<ArenaCameraViewController>();
    const Vector3 home = FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(1)->Position);
    view.PanToWithSpeed(FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(2)->Position) + Vector3{8, 0, 8}, 1000);
    Play();
    for (const int team : {1, 1, 2})
        hit(team);
    EXPECT_EQ(alerts(), "Nexus under attack! Attacking enemy Nexus! ");
    Player.PutDown(0, Player.PlaceOf("Alert"));
    Play(4);
    EXPECT_EQ(alerts(), "Nexus under attack! ") << "it doesn't go below a finger";
    Player.Lift(0);
    Play(2);
    EXPECT_LT(Distance(view.CameraController().FocalPoint(), home), 1);
}

TEST_F(BattleHud, WarnsAloudOfANexusThatIsOutOfView)
{
    const Nexus& nexus = *World().Querier->Bases.TryGetNexus(1);
    const auto hit = [&] {
        World().Get<Nexus>(nexus.Ref)->Body.ReceiveDamage(Damage(1, 0, 0, 0, 0, 0));
        Play(0.1);
    };
    hit();
    EXPECT_TRUE(IsHeard("nexus_struck") && !IsHeard("nexus_hit")) << "who sees it needs no warning";
    Play(7);
    Get<ArenaCameraViewController>().PointCameraAt(FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(2)->Position));
    Play();
    hit();
    EXPECT_TRUE(IsHeard("nexus_hit"));
}

TEST_F(BattleHud, KeepsQuietAboutAFightOfWhichACardHidesAPart)
{
    SendSlugs(Me(), 1);
    Play();
    const UnitAgent& slug = *World().Querier->Units.GetAllUnits().begin();
    const auto place = [&slug](float lower) { return FixUtil::ToVec3(slug.Position) + Vector3{lower, 0, -lower}; };
    const auto isCut = [&, &room = Get<FieldRoom>()] { return room.IsSeen(place(0)) && !room.IsSeen(place(1)); };
    for (int step = 0; step < 40 && !isCut(); ++step) {
        Get<ArenaCameraViewController>().PointCameraAt(place(-0.5f * float(step)));
        Play(0.1);
    }
    ASSERT_TRUE(isCut());
    const auto isWarnedOf = [this](const Vector3& fight) {
        Get<IArenaAlerts>().TryRaiseAlert(ArenaAlertType::LocalSlugsInCombat, fight);
        Play(0.1);
        return Player.Find("Alert").IsActive();
    };
    EXPECT_FALSE(isWarnedOf(place(1)));
    Play(11);
    EXPECT_TRUE(isWarnedOf(place(10)));
}

TEST_F(BattleHud, AnAlertWaitsForTheFingerThatReachesForIt)
{
    auto& view = Get<ArenaCameraViewController>();
    const Vector3 home = FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(1)->Position);
    const Vector3 away = FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(2)->Position) + Vector3{8, 0, 8};
    Get<IArenaAlerts>().TryRaiseAlert(ArenaAlertType::LocalNexusUnderAttack, home); // in full view
    Play(3.5);
    view.PointCameraAt(away);
    Play(1.5);
    Player.PutDown(0, Player.PlaceOf("Alert"));
    for (int i = 0; i < 10; ++i) { // meanwhile the picture moves
        Play(0.2);
        view.PointCameraAt(away + Vector3{0, 0, 0.5f * float(i)});
    }
    Player.Lift(0);
    Play(2);
    EXPECT_LT(Distance(view.CameraController().FocalPoint(), home), 1);
}

// Several fights on one side of the screen are told there.
TEST_F(BattleHud, AlertsStandAtTheEdgeWhereItHappensAndHideNothing)
{
    Get<ArenaCameraViewController>().PanToWithSpeed(
        FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(2)->Position) + Vector3{8, 0, 8}, 1000);
    Play();
    const Vector3 home = FixUtil::ToVec3(World().Querier->Bases.TryGetNexus(1)->Position);
    for (const ArenaAlertType type : {ArenaAlertType::LocalNexusUnderAttack, ArenaAlertType::LocalBaseUnderAttack,
                                      ArenaAlertType::LocalSlugsInCombat, ArenaAlertType::GorvaldUnderAttack})
        Get<IArenaAlerts>().TryRaiseAlert(type, home);
    Player.Press("Slugs/slug_dotling"); // its card has something to say, too
    Play(1);
    SavePicture("four_alerts");
    std::vector<Rectangle> taken{PixelArea(*Player.Find("Battle/Hint").Rect())};
    for (const char* card : {"Cards/Slugs", "Battle/Side", "Cards/Gorvald", "Battle/Energy", "Battle/Pause"})
        taken.push_back(PixelArea(*Player.Find(card).Rect()));
    for (const Button* button : Player.Find("HUD").GetAllBelow<Button>())
        if (button->Object().Name == "Alert") {
            const Rectangle alert = PixelArea(button->Rect());
            EXPECT_LT(alert.Center().X, 422);
            for (const Rectangle& other : taken)
                EXPECT_FALSE(alert.Overlaps(other));
            taken.push_back(alert);
        }
    EXPECT_EQ(taken.size(), 10u);
}

TEST_F(BattleHud, ANoticeOverTheFieldStopsTheClock)
{
    const auto& clock = Get<ArenaGameTimer>();
    AddSimpleUIErrorModal(Get<DismissableOverlayManager>().Object()).Show("Oh no!", "Your saved game is damaged.");
    Play();
    const float before = clock.ElapsedSecondsFloat();
    Play(2);
    EXPECT_EQ(clock.ElapsedSecondsFloat(), before);
    Player.Press(Key::Escape);
    Play(2);
    EXPECT_GT(clock.ElapsedSecondsFloat(), before);
}

TEST_F(BattleHud, EverythingIsReadableAndWithinReach)
{
    ExpectGoodManners("at the start");
    for (const TowerSlot& slot : World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1))) {
        Tap(slot);
        EXPECT_TRUE(IsMenuOpen()) << slot.PositionId;
        EXPECT_FALSE(PixelArea(*Player.Find("Menu").Rect()).Contains(SeenAt(slot.Position)))
            << "it hides " << slot.PositionId;
        ExpectGoodManners(slot.PositionId);
        Player.Press(Vector2{420, 370}); // beside it
        Play();
    }
    BuildSlugTower();
    Tap(Slot());
    ExpectGoodManners("at a tower");
    Player.Press("Battle/Pause");
    Play();
    ExpectGoodManners("in the pause");
    PressTwice("PauseMenu/Forfeit");
    ExpectGoodManners("at the end");
}

TEST_F(BattleHud, AFriendsSlugsThatWereCalledHomeCanBeSentAgain)
{
    static std::list<ISimSlugInstanceData> kinds; // they outlive the battle
    for (const char* kind : {"a", "b", "c", "d", "e", "f", "g", "h"}) {
        kinds.emplace_back(Me().Loadout.Slugs[0]).ResourceId = kind;
        Me().SlugPen.Add(kinds.back(), Me().SlugKinds[0].Upgrades.Stats, 0, 1);
        Play();
        const SceneObject& all = Player.Find("AllSlugs/All");
        ASSERT_TRUE(all.IsActive()) << kind;
        const Rectangle card = PixelArea(*all.Rect());
        for (const auto& one : all.Find("Kinds")->Children()) {
            const Rectangle place = PixelArea(*one->Rect());
            EXPECT_EQ(Intersection(place, card), place) << kinds.size();
        }
    }
    Player.Drag(Player.PlaceOf("AllSlugs/All"), {420, 200});
    Play();
    EXPECT_TRUE(Me().SlugPen.IsEmpty());
}

TEST_F(BattleHud, ShowsNoNumberHalfBelowTheClock)
{
    const Camera& camera = *WorldPainter::ActiveCamera(Engine.Scenes.GetHooks());
    const Rectangle clock = PixelArea(*Player.Find("Battle/Timer").Rect());
    auto& numbers = Get<TextFeedbackManager>();
    numbers.ShowDamage(GroundPoint(camera, {clock.X - 4, clock.Center().Y}), 0, Damage(280, 0, 0, 0, 0, 0));
    const Vector3 shown = numbers.Object().GetAllBelow<TextRenderer>().front()->Object().Position();
    const float unit = camera.View().PixelsPerUnit(camera.View().Depth(shown));
    EXPECT_FALSE(Rectangle::Around(*camera.WorldToScreen(shown), Vector2{1.6f, 0.4f} * unit).Overlaps(clock));
}

TEST_F(BattleHud, NamesThePowersOfOpponentsWhereTheyWork)
{
    const auto isSeen = [this](const std::string& name) {
        const auto texts = Get<TextFeedbackManager>().Object().GetAllBelow<TextRenderer>();
        return std::ranges::any_of(texts, [&](auto* text) { return text->Text().find(name) != std::string::npos; });
    };
    for (const auto& caster : World().Players->AllPlayers()) {
        const ISimGorvaldAbilityInstanceData& power = *caster->Abilities.All.front().AbilityData;
        caster->Energy = 300;
        SimCommand_UseGorvaldAbility order{{}, power.ResourceId, 0, RawPositionData::From(Slot().Position)};
        order.PlayerNumber = caster->PlayerNumber.Value;
        PlayUntil([&] { return MayExecute(order, World()); }, 60);
        Get<Subject<UnscheduledLocalCommand>>().Publish({caster.get(), order});
        EXPECT_EQ(PlayUntil([&] { return isSeen(NameOf(power)); }, 2), caster.get() != &Me()) << NameOf(power);
    }
}

TEST_F(BattleHud, NoMenuOpensOverANexusThatFalls)
{
    Tap(Slot());
    ASSERT_TRUE(IsMenuOpen());
    World().Querier->Bases.TryGetNexus(1)->Body.ReceiveDamage(Damage(100000, 0, 0, 0, 0, 0));
    Play(0.3);
    ASSERT_TRUE(Get<ArenaObservables>().IsGameOver().Value());
    EXPECT_FALSE(IsMenuOpen()) << "it was open";
    Tap(Slot());
    EXPECT_FALSE(IsMenuOpen());
}

TEST_F(BattleHud, TheSignOfAGorvaldHidesNoTowersHealth)
{
    BuildSlugTower();
    SimCommand_MoveGorvald order{{}, 0, Slot().Ref.GlobalId, RawPositionData::From(Slot().Position)};
    order.PlayerNumber = Me().PlayerNumber.Value;
    Get<Subject<UnscheduledLocalCommand>>().Publish({&Me(), order});
    Play(3);
    const ArenaUnitTower& tower = *Get<ArenaObjectManager>().SlugTowers.TryGet(*SlugTower());
    const auto& health = *tower.Object().GetBelow<ArenaUnitHealthBar>(true);
    float lowest = 100; // of what is above the tower
    for (const SpriteRenderer* sign : Get<ArenaGorvaldMarkers>().Object().GetAllBelow<SpriteRenderer>())
        if (const Vector3 way = sign->Object().Position() - health.Object().Position(); std::hypot(way.X, way.Z) < 0.1f)
            lowest = std::min(lowest, way.Y * Get<Camera>().View().Up.Y - sign->Height / 2);
    EXPECT_GT(lowest, health.Height);
    EXPECT_LT(lowest, 1);
}

// The lava of the eighth level has roads on both sides.
TEST(Roads, AreShownForEachGroupOnItsWay)
{
    TestGame game("level_chapter1_stage8");
    game.WaitForBattle();
    SimPlayer& me = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    for (const char* slot : {"slot_home_7", "slot_away_7"}) {
        me.SlugPen.Add(me.Loadout.Slugs[0], me.SlugKinds[0].Upgrades.Stats, 0, 10);
        SimCommand_SpawnUnitGroup send;
        send.PlayerNumber = me.PlayerNumber.Value;
        send.Target = WaypointTargetData(game.SlotCalled(slot).Position);
        game.Get<Subject<UnscheduledLocalCommand>>().Publish({&me, send});
        game.Play(1);
    }
    EXPECT_EQ(game.Get<ArenaObjectManager>().Object().GetAllBelow<ArenaVisualizedNavPath>().size(), 2u);
}

TEST(Roads, AreOneForAllWhoAreSentToTheNexus)
{
    TestGame game("level_chapter1_stage8");
    game.WaitForBattle();
    game.Play(2);
    SimPlayer& me = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    const ISimSlugInstanceData& kind = me.Loadout.Slugs[0];
    for (int order = 0; order < 8; ++order) {
        me.SlugPen.Add(kind, me.SlugKinds[0].Upgrades.Stats, 0, 10);
        game.Play(1);
        game.Player.Drag(game.Player.PlaceOf("Slugs/" + kind.ResourceId),
                         game.SeenAt(game.World().Querier->Bases.TryGetNexus(2)->Position));
        game.Play(1);
        EXPECT_TRUE(me.SlugPen.IsEmpty());
        EXPECT_EQ(game.Get<ArenaObjectManager>().Object().GetAllBelow<ArenaVisualizedNavPath>().size(), 1u) << order;
        game.Play(15);
    }
}
