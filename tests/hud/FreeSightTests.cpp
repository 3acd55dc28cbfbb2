#include "arena/battle/IArenaHud.h"
#include "engine/ui/CanvasGroup.h"
#include "hud/Covering.h"
#include "hud/plates/HudHint.h"
#include "hud/reminders/ArenaUIReminder.h"
#include "shell/TestGame.h"
#include "sim/players/FactionSpecifier.h"

#include <gtest/gtest.h>

using namespace QvSim;

// The health over the enemy's nexus tells who is winning: whatever the game has to say, it says it elsewhere.
struct FreeSight : testing::TestWithParam<int> {
};

TEST_P(FreeSight, OnTheHealthOfTheEnemysNexus)
{
    TestGame game("level_chapter1_stage" + std::to_string(GetParam()));
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(1.5);
    for (const auto& [width, height] : {std::pair{844, 390}, {1024, 768}, {1280, 720}, {1920, 1080}}) {
        game.Player.SetScreenSize(width, height);
        game.Player.Wait(0.2);
        const CameraView view = WorldPainter::ActiveCamera(game.Engine.Scenes.GetHooks())->View();
        const Nexus& enemy = *game.World().Querier->Bases.GetEnemyNexus(TeamNumber::HomeTeam);
        const Vector3 above = FixUtil::ToVec3(enemy.Position) + Vector3{0, 3.4f, 0};
        const float unit = view.PixelsPerUnit(view.Depth(above));
        const Rectangle health = Rectangle::Around(*view.WorldToScreen(above), Vector2{3, 0.6f} * unit);
        const std::string where = "level " + std::to_string(GetParam()) + " at " + std::to_string(width);

        game.Get<HudHint>().Show("Sparkplug: drag it onto the field, or onto whatever you would like to have",
                                 {game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player.Loadout.Slugs.All[0].get()});
        auto& reminder = *game.Player.Find("Battle/Reminder").Get<ArenaUIReminder>();
        reminder.Show({.Prompt = "spawn_slugs", .Place = FixUtil::ToVec3(enemy.Position), .Radius = 2.2f});
        game.Get<IArenaHud>().PlayDialogue("call_curious_1");
        game.Player.Wait(0.3);
        for (const char* plate : {"Battle/Hint", "Reminder/Plate", "CombatStory/Safe/Call"})
            EXPECT_FALSE(PixelArea(*game.Player.Find(plate).Rect()).Overlaps(health)) << plate << " in " << where;
        EXPECT_TRUE(game.Player.Find("CombatStory/Safe/Call").IsActive());
    }
}

// An opponent's call goes aside while a menu is open.
TEST_P(FreeSight, OnTheCardsBesideAMenu)
{
    TestGame game("level_chapter1_stage" + std::to_string(GetParam()), 1600, 720, TestTeam::Full);
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(1.5);
    for (const TowerSlot& slot : game.World().Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1))) {
        game.Player.Press(game.SeenAt(slot.Position));
        game.Player.Wait(0.3);
        game.Get<IArenaHud>().PlayDialogue("call_curious_1");
        game.Play(0.5);
        const UIRect& call = *game.Player.Find("CombatStory/Safe/Call").Rect();
        EXPECT_FALSE(HidesCards(game, call)) << slot.PositionId;
        EXPECT_FALSE(PixelArea(call).Overlaps(PixelArea(*game.Player.Find("Safe/Menu").Rect()))) << slot.PositionId;
        game.SavePicture("call_beside_menu_" + std::to_string(GetParam()));
    }
}

TEST(FreeSightOf, WhereAnOrderIsLetGo)
{
    TestGame game("level_chapter1_stage5", 1334, 750, TestTeam::Full);
    ASSERT_TRUE(game.WaitForBattle());
    game.Play(1.5);
    game.Get<IArenaHud>().PlayDialogue("call_curious_1");
    game.Play(0.5);
    const SceneObject& call = game.Player.Find("CombatStory/Safe/Call");
    const auto alpha = [&] { return call.Get<CanvasGroup>()->Alpha; };
    EXPECT_EQ(alpha(), 1);
    game.Player.PutDown(0, game.Player.PlaceOf("Gorvald/MoveGorvald"));
    game.Player.Move(0, PixelArea(*call.Rect()).Center());
    game.Play(0.3);
    game.SavePicture("order_dragged_over_call");
    EXPECT_LT(alpha(), 0.3f);
    game.Player.Lift(0);
    game.Play(0.3);
    EXPECT_EQ(alpha(), 1);
}

INSTANTIATE_TEST_SUITE_P(Level, FreeSight, testing::Range(1, 10));
