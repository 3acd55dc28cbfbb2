#include "data/ContentFolder.h"
#include "encounters/CampaignPlayer.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "sim/commands/SimCommands.h"
#include "sim/entities/UnitAgent.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;
using Data::ItemCategoryType;

// What items roll has to arrive in the field: a slug that says "+1 attack" on its card bites harder than a plain one.
TEST(RolledBattle, GivesEachSlugWhatItsLoadoutRolled)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    const CampaignPlayer player(content, *library, 1);
    const ItemInstanceFactory items(*library);
    const auto attackInTheField = [&](const char* slugAffix, const char* gorvaldAffix) {
        const auto make = [](ItemCategoryType category, const char* id, const char* affix) {
            Data::ItemInstanceDataT item{
                .Category = category, .Level = 1, .ResId = id, .InstanceId = id, .ChildrenIds = {{}}};
            if (*affix)
                item.Affixes = {{{.AffixId = affix, .AttribQLevels = {{1}}}}};
            return item;
        };
        PlayerItemLoadout loadout;
        loadout.SetGorvald(items.TryCreateGorvald(make(ItemCategoryType::Gorvald, "gorvald_boots", gorvaldAffix)),
                           items);
        loadout.Slugs.TryAdd(items.TryCreateSlug(make(ItemCategoryType::Unit, "slug_dotling", slugAffix)));
        EncounterSetup request = player.Meet(*CampaignLevels(*library).front());
        SimPlayerLoadout rolled = loadout.CreateSimLoadout();
        rolled.WorkerData = request.Players[0].Loadout.WorkerData;
        request.Players[0].Loadout = rolled;
        request.Players[0].StartingPlayerConditions.StartingSlugTowers = 1;

        Battle battle(request, *library);
        const FixedVector2 enemy = battle.World().Querier->Bases.GetEnemyNexus(1)->Position;
        while (battle.Frame < 300) {
            SimCommand_SpawnUnitGroup order{{}, WaypointTargetData(enemy), ""};
            order.PlayerNumber = 1;
            if (!battle.World().Players->TryGetPlayer(1)->SlugPen.IsEmpty())
                battle.Order(order);
            battle.PlayFrame();
            for (const UnitAgent& slug :
                 battle.World().Querier->Units.GetAllUnitsWithin(Circle(enemy, 100), FactionSpecifier::AlliesOf(1)))
                return slug.Stats.Attack.CombinedValue();
        }
        return 0;
    };
    const int plain = attackInTheField("", "");
    EXPECT_GT(plain, 0);
    EXPECT_EQ(attackInTheField("bitey", ""), plain + 1);
    EXPECT_EQ(attackInTheField("", "of_the_loud_voice"), plain + 1);
    EXPECT_EQ(attackInTheField("bitey", "of_the_loud_voice"), plain + 2);
}
