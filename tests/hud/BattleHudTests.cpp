#include "arena/commands/ArenaCommandInterface.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScreenCanvas.h"
#include "engine/ui/Text.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/buttons/DragOutButton.h"
#include "hud/developer/DebugArenaUIHUD.h"
#include "hud/developer/DebugArenaUIPauseMenu.h"
#include "hud/menus/ArenaUIMenu.h"
#include "hud/menus/TowerSwap.h"
#include "shell/TestGame.h"
#include "sim/entities/Gorvald.h"
#include "sim/entities/UnitTower.h"
#include "sim/managers/GorvaldManager.h"
#include "sim/players/TrainedSlugPen.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
struct BattleHud : testing::Test, TestGame {
    BattleHud(int width = 640, int height = 360) : TestGame({}, width, height)
    {
        PlayUntil([this] { return Get<ArenaController>().HasStarted(); }, 10);
        Play(1.5); // until the camera has come down
    }
    void Play(double seconds = 0.3)
    {
        PlayUntil([] { return false; }, seconds);
    }

    SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    const TowerSlot& Slot() { return SlotCalled("slot_home_1"); }
    std::string Standing() { return KindOfTowerOn(World(), Slot()); }
    void GiveEnergy(int energy)
    {
        Me().Energy = energy;
        Me().ReceiveEnergy(0); // so that the interface hears of it
        Play();
    }
    void Tap(const TowerSlot& slot)
    {
        Player.Press(SeenAt(slot.Position));
        Play();
    }
    void Choose(const std::string& option)
    {
        Player.Press("Options/" + option);
        Play();
    }
    void Build(const std::string& kind)
    {
        GiveEnergy(200);
        Tap(Slot());
        Choose(kind);
        PlayUntil(
            [this] {
                const auto* tower = World().Get<UnitTower>(Slot().SlugTowerRef);
                return tower && tower->ConstructionOperation.IsComplete;
            },
            10);
        Play(1);
    }
    bool IsOpen() { return Player.TryFind("Menu") && Player.Find("Menu").IsActive(); }
};
struct PhoneHud : BattleHud {
    PhoneHud() : BattleHud(844, 390) {}

    // Where an object of the interface is seen, in pixels.
    static Rectangle SeenArea(const Component& part)
    {
        const Rectangle area = part.Rect().Area();
        const Matrix4& place = part.Object().ToWorld();
        return Rectangle::Between(place.Point({area.X, area.Y, 0}).Flat(),
                                  place.Point({area.Right(), area.Top(), 0}).Flat());
    }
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
                const Rectangle seen = SeenArea(part);
                EXPECT_GE(std::min(seen.Width, seen.Height), 44) << when << ": " << part.Object().Path();
                EXPECT_EQ(Intersection(seen, screen), seen) << when << ": " << part.Object().Path();
            };
            for (const Button* button : canvas.Object().GetAllBelow<Button>())
                expectReachable(*button);
            for (const DragOutButton* button : canvas.Object().GetAllBelow<DragOutButton>())
                expectReachable(*button);
        }
    }
};
} // namespace

TEST_F(BattleHud, ATowerIsBuiltUpgradedChangedAndRemovedThroughItsMenu)
{
    Build("unit_cat_infantry");
    EXPECT_EQ(Standing(), "unit_cat_infantry");
    EXPECT_FALSE(IsOpen());

    Tap(Slot());
    Choose("Upgrade");
    EXPECT_EQ(World().Get<UnitTower>(Slot().SlugTowerRef)->Upgrades.NumLevelsUpgraded, 1);
    const UnitTower& tower = *World().Get<UnitTower>(Slot().SlugTowerRef);
    while (tower.CanQueueSlugToTrain()) {
        GiveEnergy(200);
        Tap(Slot());
        Choose("Train");
    }
    EXPECT_GT(tower.Queue.NumQueued, 0);
    Tap(Slot());
    EXPECT_EQ(Player.TryFind("Options/Train"), nullptr) << "the queue is full";
    Choose("Change");
    EXPECT_EQ(Player.TryFind("Options/unit_cat_infantry"), nullptr) << "what stands there already";
    Choose("bldg_basic");
    EXPECT_EQ(Standing(), "bldg_basic");
    Play(8);
    Tap(Slot());
    Choose("Sell");
    EXPECT_FALSE(Slot().HasTower());
}

TEST_F(BattleHud, ATowerStaysWhenTheOneInItsPlaceCannotBePaidOrIsUnknown)
{
    Build("unit_cat_infantry");
    auto& commands = Get<ArenaCommandInterface>();
    GiveEnergy(5);
    EXPECT_FALSE(OrderTower(commands, World(), Slot(), "slug_cinder"));
    EXPECT_FALSE(OrderTower(commands, World(), Slot(), "bldg_basic"));
    GiveEnergy(200);
    EXPECT_FALSE(OrderTower(commands, World(), Slot(), "slug_from_the_moon"));
    Play();
    EXPECT_EQ(Standing(), "unit_cat_infantry");
}

TEST_F(BattleHud, WhatIsTooDearCannotBePressed)
{
    const int price = Me().Loadout.Slugs.TryGet("unit_cat_infantry")->TowerBuildCost;
    Tap(Slot());
    struct Case {
        Fixed Energy;
        bool CanPress;
    };
    for (const Case& c : {Case{price, true}, Case{Fixed(price) - Fixed::FromRaw(1), false}, Case{price + 1, true}}) {
        Me().Energy = c.Energy;
        Get<ArenaTeamManager>().LocalPlayer.Value()->UpdateEnergy();
        EXPECT_EQ(Player.Find("Options/unit_cat_infantry").Get<Button>()->IsInteractable(), c.CanPress)
            << c.Energy.ToString();
    }
}

TEST_F(BattleHud, ATapBesideTheMenuClosesIt)
{
    Tap(Slot());
    EXPECT_TRUE(IsOpen());
    EXPECT_TRUE(Arena().Get<ReactiveProperty<bool>>("menu_raised").Value());
    Player.Press(Vector2{320, 340});
    Play();
    EXPECT_FALSE(IsOpen());
}

TEST_F(BattleHud, SlugsGoWhereTheirButtonIsLetGoAndStayWhenItIsBroughtBack)
{
    const ISimSlugInstanceData& kind = *Me().Loadout.Slugs.TryGet("unit_cat_infantry");
    Me().SlugPen.Add(kind, Me().TryGetProgress(kind)->Upgrades.Stats, 0, 3);
    Play();
    EXPECT_EQ(Player.TextOf("unit_cat_infantry/Count"), "3/0");
    const Vector2 button = Player.PlaceOf("Slugs/unit_cat_infantry");

    Player.PutDown(0, button);
    Player.Move(0, {320, 200});
    Player.Move(0, button);
    Player.Lift(0);
    Play();
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 3);

    Player.Drag(button, {320, 200});
    Play();
    EXPECT_EQ(Me().SlugPen.CountSlugs(), 0);
    EXPECT_EQ(World().Querier->Units.GetNumSlugs(Me().PlayerNumber), 3);
}

// A fallen Gorvald's place in the battle may be given to the enemy's next one.
TEST_F(BattleHud, GorvaldButtonsFollowTheOwnGorvaldThroughItsDeaths)
{
    const auto canMove = [this] { return Player.Find("Gorvald/MoveGorvald").Get<DragOutButton>()->CanUse(); };
    const auto canBurn = [this] { return Player.Find("Gorvald/cmda_flame_strike").Get<DragOutButton>()->CanUse(); };
    GiveEnergy(200);
    EXPECT_TRUE(PlayUntil([&] { return canMove() && canBurn(); }, 40));

    const auto fell = [this](PlayerNumber player) {
        Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(player);
        gorvald.TakeDamage(Damage(100000, 0, 0, 0, 0, 0));
    };
    fell(1);
    EXPECT_FALSE(canMove());
    EXPECT_FALSE(canBurn());
    fell(2);
    GiveEnergy(200);
    EXPECT_TRUE(PlayUntil([&] { return canMove() && canBurn(); }, 60));
    const Vector2 home = SeenAt(SlotCalled("slot_home_2").Position);
    Player.Drag(Player.PlaceOf("Gorvald/MoveGorvald"), home);
    Play();
    EXPECT_EQ(World().Querier->Bases.TryGetGorvald(1)->Position, SlotCalled("slot_home_2").Position);
}

TEST_F(BattleHud, AnAbilityNeedsItsPriceAndAGorvaldWhoLivesUntilItIsLetGo)
{
    const DragOutButton& button = *Player.Find("Gorvald/cmda_flame_strike").Get<DragOutButton>();
    const Vector2 start = Player.PlaceOf("Gorvald/cmda_flame_strike");
    const Vector2 target{320, 200};
    const auto isUsed = [this] { return !Me().Abilities.TryGet("cmda_flame_strike")->IsCooledDown(); };
    GiveEnergy(200);
    ASSERT_TRUE(PlayUntil([&] { return button.CanUse(); }, 60));

    GiveEnergy(0);
    Player.Drag(start, target);
    Play();
    EXPECT_FALSE(isUsed()) << "too dear";

    GiveEnergy(200);
    Player.PutDown(0, start);
    Player.Move(0, target);
    EXPECT_EQ(button.HoverState, HoverStateType::OverWorld);
    World().Querier->Bases.TryGetGorvald(1)->TakeDamage(Damage(100000, 0, 0, 0, 0, 0));
    Player.Lift(0);
    Play();
    EXPECT_EQ(button.HoverState, HoverStateType::Idle);
    EXPECT_FALSE(isUsed()) << "it fell meanwhile";

    ASSERT_TRUE(PlayUntil([&] { return button.CanUse(); }, 60));
    Player.Drag(start, target);
    Play();
    EXPECT_TRUE(isUsed());
}

TEST_F(BattleHud, EscapePausesAndGoesOnAndGivingUpEndsTheBattle)
{
    const auto& isPaused = Get<ArenaObservables>().IsSimPaused();
    Tap(Slot());
    Player.Press(Key::Escape);
    EXPECT_TRUE(isPaused.Value());
    EXPECT_FALSE(IsOpen());
    Player.Press(Key::Escape);
    EXPECT_FALSE(isPaused.Value());

    Player.Press("Battle/Pause");
    Player.Press("PauseMenu/Forfeit");
    Play();
    EXPECT_EQ(Player.TextOf("GameOver"), "Defeat!");
    EXPECT_TRUE(Player.Find("Buttons/Retry").IsActive());
    Player.Press(Key::Escape);
    EXPECT_FALSE(isPaused.Value()) << "there is nothing left to pause";
}

TEST_F(BattleHud, DevelopersReadTheThoughtsOfTheirOpponent)
{
    AddDebugArenaUIHUD(Player.Find("Battle"));
    Player.Wait();
    Player.Press("Developer/DebugButton_AI");
    Play(2); // long enough for a first thought
    const std::string thoughts = Player.TextOf("AI/Readout");
    for (const char* part : {"PlayerNumber: 2", "Trained: ", " - <color=yellow>"})
        EXPECT_NE(thoughts.find(part), std::string::npos) << part << " in " << thoughts;
    EXPECT_EQ(thoughts.find("AITask"), std::string::npos);
    Player.Press("Developer/DebugButton_AI");
    EXPECT_FALSE(Player.Find("Battle/AI").IsActive());
}

TEST_F(BattleHud, DevelopersCanWinAtOnce)
{
    AddDebugArenaUIPauseMenu(*Player.Find("PauseMenu").Get<ArenaUIPauseMenu>());
    Player.Press("Battle/Pause");
    Player.Press("PauseMenu/Win");
    Play();
    EXPECT_EQ(Player.TextOf("GameOver"), "Victory!");
    EXPECT_FALSE(Player.TryFind("Buttons/Retry") && Player.Find("Buttons/Retry").IsActive());
}

TEST_F(PhoneHud, EverythingIsReadableAndWithinReach)
{
    ExpectGoodManners("at the start");
    for (const TowerSlot& slot : World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1))) {
        Tap(slot);
        EXPECT_TRUE(IsOpen()) << slot.PositionId;
        ExpectGoodManners(slot.PositionId);
        Player.Press(Vector2{420, 370}); // beside it
        Play();
    }
    Build("unit_cat_infantry");
    Tap(Slot());
    ExpectGoodManners("at a tower");
    Player.Press("Battle/Pause");
    Play();
    ExpectGoodManners("in the pause");
    Player.Press("PauseMenu/Forfeit");
    Play();
    ExpectGoodManners("at the end");
}
