#include "base/Text.h"
#include "data/ContentFolder.h"
#include "items/loadouts/LevelBattleFile.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"

#include <gtest/gtest.h>

// Somebody who builds towers on the slots at home, and is still looking for the rest.
TEST(Campaign, LeavesThreeMinutesToWhoeverOnlyBuildsTowers)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    for (const auto& level : library->Levels.AllDataValues()) {
        if (Data::Text(level->LevelId()).starts_with("level_horde"))
            continue; // for developers, who know what they do
        QvSim::BattleFile file = LevelBattleFile(*level, *library);
        const auto loadout = library->LoadoutRecipes.TryGet(file.Players[0].Loadout);
        ASSERT_TRUE(loadout) << file.Players[0].Loadout;
        constexpr std::uint64_t FirstSlot = std::uint64_t{5} << 32 | 1; // every other one belongs to the opponent
        for (const int tower : {0, 1, 2})
            file.Orders.push_back({Format(R"({"Frame": {0}, "Kind": "SimCommand_BuildUnitTower", "PlayerNumber": 1,
                                           "SlotId": {1}, "SlugRefId": "{2}"})",
                                          100 + 150 * tower, FirstSlot + 2 * static_cast<std::uint64_t>(tower),
                                          Data::Text(Data::At(loadout->Units(), tower % 2)->ResId()))});
        QvSim::Battle battle(file, content, *library, LoadoutOfBattlePlayer);
        while (!battle.IsOver() && battle.Frame < 1800)
            battle.PlayFrame();
        EXPECT_FALSE(battle.IsOver()) << Data::Text(level->LevelId()) << " in frame " << battle.Frame;
    }
}
