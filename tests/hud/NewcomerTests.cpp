#include "arena/battle/ArenaObservables.h"
#include "arena/battle/FixUtil.h"
#include "arena/teams/ArenaTeamManager.h"
#include "shell/Journey.h"
#include "sim/players/SimTeam.h"

using namespace QvSim;

TEST(Newcomer, Looks)
{
    for (const bool phone : {false, true}) {
        Journey j(phone ? 844 : 1280, phone ? 390 : 720, phone ? "before_phone" : "before_wide");
        const Task<> start = j.Shell.Start();
        j.Press("Okay");
        j.WaitForBattle("level_chapter1_stage1");
        const auto seenAt = [&](FixedVector2 place) {
            return *WorldPainter::ActiveCamera(j.Game.Scenes.GetHooks())->WorldToScreen(FixUtil::ToVec3(place));
        };
        auto& world = j.Arena().Get<SimWorld>();
        for (int i = 0; i < 30; ++i) {
            j.Player.Wait(4);
            SavePicture(j.Game, j.Pictures + "_" + std::to_string(100 + i));
            auto& me = j.Arena().Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
            if (i % 3 == 1)
                for (const TowerSlot& slot : world.Querier->Bases.GetTowerSlots(FactionSpecifier::AlliesOf(1)))
                    if (!slot.HasTower() && me.Energy >= 30) {
                        j.Player.Press(seenAt(slot.Position));
                        j.Player.Wait(0.5);
                        SavePicture(j.Game, j.Pictures + "_" + std::to_string(100 + i) + "menu");
                        if (j.IsThere("Options/" + me.Loadout.Slugs[0].ResourceId))
                            j.Player.Press("Options/" + me.Loadout.Slugs[0].ResourceId);
                        break;
                    }
            if (i % 3 == 2 && !me.SlugPen.IsEmpty())
                j.Player.Drag(j.Player.PlaceOf("Slugs/" + me.Loadout.Slugs[0].ResourceId),
                              seenAt(world.Querier->Bases.TryGetNexus(2)->Position));
        }
    }
}
