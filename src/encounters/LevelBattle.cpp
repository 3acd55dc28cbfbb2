#include "encounters/LevelBattle.h"

#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "data/maps/SerializedMapData.h"
#include "engine/assets/Assets.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "look/teams/TeamColorScriptable.h"
#include "schema/design_generated.h"

#include <stdexcept>

using namespace QvSim;

namespace
{
PlayerItemLoadout FindLoadout(const std::string& id, int playerLevel, const Data::QvDataLibrary& library)
{
    const auto recipe = library.LoadoutRecipes.TryGet(id);
    if (!recipe)
        throw std::runtime_error("Cannot find " + id);
    return LoadoutFromRecipe(*recipe, playerLevel, library);
}

ArenaPlayerBehaviourConfig MakeOpponent(const Data::LevelSetupData& level, const Data::QvDataLibrary& library)
{
    ArenaPlayerBehaviourConfig opponent{
        .PlayerLevel = level.AiLevel(),
        .TeamNumber = TeamNumber::AwayTeam,
        .PlayerItemLoadout = FindLoadout(Data::Text(level.AiLoadoutId()), level.AiLevel(), library),
    };
    const std::string recipeId = Data::Text(level.AiRecipeId());
    if (recipeId.empty())
        return opponent;
    if (const auto recipe = library.AiRecipes.TryGet(recipeId)) {
        opponent.StartingPlayerConditions = {recipe->AiEnergy(), recipe->AiWorkers(), recipe->AiDefenseTowers(),
                                             recipe->AiUnitTowers(), Fixed(recipe->AiMPEnergyMultiplier())};
        opponent.AISetup = EncounterSetup::AISetup(recipe);
    }
    return opponent;
}
} // namespace

ArenaConfig MakeLevelBattle(const Data::LevelSetupData& level, const Data::QvDataLibrary& library,
                            const TeamColorScriptable& colors)
{
    ArenaConfig battle;
    battle.EnvId = Data::Text(level.EnvId());
    battle.Setup.MapId = Data::Text(level.MapId());
    battle.Setup.EncounterLevel = level.AiLevel();
    battle.Setup.BackgroundAudioID = Data::Text(level.BackgroundAudioId());
    for (const auto* id : Data::Each(level.PossibleTooltipIds()))
        battle.Setup.PossibleTooltipIds.push_back(Data::Text(id));

    const ArenaPlayerBehaviourConfig player{
        .ExplicitPlayerNumber = 1,
        .PlayerLevel = level.AiLevel(),
        .TeamNumber = TeamNumber::HomeTeam,
        .PlayerItemLoadout = FindLoadout("player_" + Data::Text(level.LevelId()), level.AiLevel(), library),
    };
    battle.InitialPlayerConfigs.emplace_back(PlayerType::HumanPlayer, player,
                                             colors.GetPlayerColor(TeamNumber::HomeTeam, 1), true, 1);
    battle.InitialPlayerConfigs.emplace_back(PlayerType::AI, MakeOpponent(level, library),
                                             colors.GetPlayerColor(TeamNumber::AwayTeam, 1), false);
    for (const TeamNumber team : {TeamNumber::HomeTeam, TeamNumber::AwayTeam})
        battle.InitialTeamConfigs.push_back({team, &colors.TeamColors(team)});
    battle.InitialTeamAllianceMapper.AddDeclaredBelligerent(TeamNumber::AwayTeam, TeamNumber::HomeTeam, true);
    return battle;
}

std::shared_ptr<const MapData> LoadBattleMap(Assets& assets, const std::string& mapId)
{
    struct BattleMap {
        explicit BattleMap(QvEd::SerializedMapData read) : Document(std::move(read)), Map(Document) {}
        const QvEd::SerializedMapData Document;
        const MapData Map;
    };
    const auto text = assets.Get<std::string>("JsonMaps/" + mapId);
    if (!text)
        throw std::runtime_error(Format("There is no map '{0}'", mapId));
    auto document = QvEd::ReadMapDocument(*text);
    if (!document)
        throw std::runtime_error(Format("Map {0}: {1}", mapId, document.Why()));
    const auto map = std::make_shared<const BattleMap>(std::move(*document));
    return {map, &map->Map};
}
