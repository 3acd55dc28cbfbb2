#include "arena/views/IArenaAlerts.h"
#include "hud/HudGame.h"
#include "sim/players/PlayerList.h"
#include "stage/camera/ArenaCameraViewController.h"

using namespace QvSim;

// What players see most, as pictures to look at.
TEST(BattleScenes, AreDrawnAtBothSizes)
{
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
