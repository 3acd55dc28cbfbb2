#include "arena/battle/ArenaObjectManager.h"
#include "arena/views/IArenaAlerts.h"
#include "hud/HudGame.h"
#include "sim/players/PlayerList.h"
#include "stage/camera/ArenaCameraViewController.h"
#include "stage/crowd/CrowdMember.h"

using namespace QvSim;

// What players see most, as pictures to look at.
TEST(BattleScenes, AreDrawnAtBothSizes)
{
    if (!SavesSheets())
        GTEST_SKIP() << "GAME_SHEETS=1 asks for them";
    for (const auto& [name, width, height] : {std::tuple{"wide", 1280, 720}, {"phone", 844, 390}}) {
        TestGame game("level_chapter1_stage1", width, height);
        game.WaitForBattle();
        game.Play(3);
        const auto save = [&](const std::string& what) { game.SavePicture("scene_" + what + "_" + name); };
        auto& me = game.Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
        me.Energy = 300;
        me.ReceiveEnergy(0);
        game.Player.Press(game.SeenAt(game.SlotCalled("slot_home_1").Position));
        game.Player.Wait(0.5);
        save("build");
        game.Player.Press("Options/slug_dotling");
        game.Play(6);
        game.Player.Press(game.SeenAt(game.SlotCalled("slot_home_1").Position));
        game.Player.Wait(0.5);
        save("tower");
        game.Player.Press(game.SeenAt(game.World().Querier->Bases.TryGetNexus(1)->Position) + Vector2{10, 20});
        game.Player.Wait(0.5);
        save("nexus");
        game.Player.Press("Slugs/slug_dotling");
        game.Player.Wait(0.3);
        save("train");
        game.Player.Press("Battle/Pause");
        game.Player.Wait(0.5);
        save("pause");
        game.Player.Press("PauseMenu/Continue");
        game.Player.Wait(0.5);
        game.Player.Press(game.SeenAt(game.SlotCalled("slot_home_1").Position) + Vector2{0, 150});
        game.Play(12);

        const Vector2 card = game.Player.PlaceOf("Slugs/slug_dotling");
        const Vector2 enemy = game.SeenAt(game.World().Querier->Bases.TryGetNexus(2)->Position);
        game.Player.PutDown(0, card);
        for (int i = 1; i <= 10; ++i)
            game.Player.Move(0, card + (enemy - card) * (0.06f * float(i)));
        game.Player.Wait(0.3);
        save("drag");
        game.Player.Lift(0);

        for (const char* slot : {"slot_home_2", "slot_home_3"}) {
            game.Player.Press(game.SeenAt(game.SlotCalled(slot).Position));
            game.Player.Wait(0.3);
            game.Player.Press("Options/unit_cat_infantry");
            game.Play(1);
        }
        game.Play(14);
        game.Player.Press("Slugs/unit_cat_infantry");
        game.Player.Wait(0.3);
        save("all");

        for (const auto& player : game.World().Players->AllPlayers())
            game.SendSlugs(*player, 100);
        game.Play(9);
        save("crowd");

        const Vector3 home = FixUtil::ToVec3(game.World().Querier->Bases.TryGetNexus(1)->Position);
        game.Get<IArenaAlerts>().TryRaiseAlert(ArenaAlertType::LocalNexusUnderAttack, home);
        game.Player.Wait(0.3);
        save("alert_in_view");
        game.Get<ArenaCameraViewController>().PanToWithSpeed(
            FixUtil::ToVec3(game.World().Querier->Bases.TryGetNexus(2)->Position) + Vector3{8, 0, 8}, 1000);
        game.Play(7);
        game.Get<IArenaAlerts>().TryRaiseAlert(ArenaAlertType::LocalNexusUnderAttack, home);
        game.Player.Wait(0.3);
        save("alert");
    }
}

TEST(BattleScenes, WithTheirNexusTheirGorvaldFalls)
{
    TestGame game;
    game.WaitForBattle();
    game.Play(3);
    const auto stands = [&game](int player) {
        const Gorvald& gorvald = *game.World().Querier->Bases.TryGetGorvald(PlayerNumber(player));
        return game.Get<ArenaObjectManager>().Gorvalds.TryGet(gorvald)->Object().Get<CrowdObstacle>()->IsEnabled();
    };
    EXPECT_TRUE(stands(2));
    game.World().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    EXPECT_TRUE(game.PlayUntil([&] { return !stands(2); }, 3));
    EXPECT_TRUE(stands(1));
    game.Play(0.5);
    game.SavePicture("scene_fall");
}
