#include "items/loadouts/LevelBattleFile.h"

#include "base/SimulationLCG.h"
#include "base/Text.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "schema/design_generated.h"
#include "sim/battles/LoadoutFromRecords.h"

#include <stdexcept>

using namespace QvSim;

BattleFile LevelBattleFile(const Data::LevelSetupData& level, const Data::QvDataLibrary& library)
{
    BattlePlayer human;
    human.Number = human.Team = 1;
    human.Energy = 40;
    human.Loadout = "player_" + Data::Text(level.LevelId());
    BattlePlayer computer;
    computer.Number = computer.Team = 2;
    computer.Computer = Data::Text(level.AiRecipeId());
    computer.Loadout = Data::Text(level.AiLoadoutId());
    human.Level = computer.Level = level.AiLevel();
    if (const auto recipe = library.AiRecipes.TryGet(computer.Computer)) {
        computer.Energy = recipe->AiEnergy();
        computer.SlugTowers = recipe->AiUnitTowers();
        computer.DefenseTowers = recipe->AiDefenseTowers();
    }
    BattleFile file;
    file.Map.Text = Format("\"{0}\"", Data::Text(level.MapId()));
    file.Players = {human, computer};
    return file;
}

SimPlayerLoadout LoadoutOfBattlePlayer(const BattlePlayer& player, const Data::QvDataLibrary& library)
{
    if (player.Loadout.empty())
        return LoadoutFromRecords(player, library);
    const auto recipe = library.LoadoutRecipes.TryGet(player.Loadout);
    if (!recipe)
        throw std::runtime_error("There is no loadout recipe " + player.Loadout);
    SimulationLCG::Seed(player.Number);
    return LoadoutFromRecipe(*recipe, player.Level, library).CreateSimLoadout();
}
