/*
 * Turns a level's design record into the config of a battle between one human and one AI opponent,
 * and loads battle maps. The human gets a fixed set of items; the opponent's items, level and
 * starting conditions come from what the level names. MakeLevelBattle fills in only the map's id;
 * the map itself comes separately from LoadBattleMap.
 */
#include "shell/arena/LevelBattle.h"

#include "arena/teams/TeamColorScriptable.h"
#include "base/Text.h"
#include "data/QvDataLibrary.h"
#include "data/maps/SerializedMapData.h"
#include "engine/assets/Assets.h"
#include "items/generation/ItemDefGenerator.h"
#include "items/loadouts/LoadoutFromRecipe.h"

#include <stdexcept>

using namespace QvSim;

namespace
{
// Each item is made in two steps: the generator makes a definition of normal rarity from an id,
// and the factory turns that into an instance for the loadout. The ids are written out here, so
// renaming one in the design data means changing it here too.
PlayerItemLoadout BeginnersLoadout(const Data::QvDataLibrary& library)
{
    using Data::ItemCategoryType;
    const ItemDefGenerator generator(library);
    const ItemInstanceFactory factory(library);
    const auto make = [&generator](ItemCategoryType category, const char* id) {
        return generator.GenerateSpecificItem(category, Data::ItemRarityType::Normal, 1, id);
    };
    PlayerItemLoadout loadout;
    loadout.Gorvald = factory.TryCreateGorvald(make(ItemCategoryType::Gorvald, "gorvald_boots"));
    for (const char* id : {"cmda_flame_strike", "cmda_healing_rain", "cmda_drop_in"})
        loadout.GorvaldAbilities.TryAdd(factory.TryCreateGorvaldAbility(make(ItemCategoryType::GorvaldAbility, id)));
    for (const char* id : {"unit_cat_infantry", "slug_dotling", "slug_cinder", "slug_mender"})
        loadout.Slugs.TryAdd(factory.TryCreateSlug(make(ItemCategoryType::Unit, id)));
    loadout.Buildings.TryAdd(factory.TryCreateBuilding(make(ItemCategoryType::Building, "bldg_basic")));
    return loadout;
}

// The loadout is required, and a missing one throws. The AI recipe is optional: with an empty id,
// or one the library does not know, the opponent keeps the default starting conditions and AI
// setup.
ArenaPlayerBehaviourConfig MakeOpponent(const Data::LevelSetupData& level, const Data::QvDataLibrary& library)
{
    const std::string loadoutId = Data::Text(level.AiLoadoutId());
    const auto loadout = library.LoadoutRecipes.TryGet(loadoutId);
    if (!loadout)
        throw std::runtime_error("Cannot find " + loadoutId);
    ArenaPlayerBehaviourConfig opponent{
        .PlayerLevel = level.AiLevel(),
        .TeamNumber = TeamNumber::AwayTeam,
        .PlayerItemLoadout = LoadoutFromRecipe(*loadout, level.AiLevel(), library),
    };
    const std::string recipeId = Data::Text(level.AiRecipeId());
    if (recipeId.empty())
        return opponent;
    if (const auto recipe = library.AiRecipes.TryGet(recipeId)) {
        // These values are given by position, so their order must match the fields of the starting
        // conditions.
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
        .TeamNumber = TeamNumber::HomeTeam,
        .PlayerItemLoadout = BeginnersLoadout(library),
    };
    battle.InitialPlayerConfigs.emplace_back(PlayerType::HumanPlayer, player,
                                             colors.GetPlayerColor(TeamNumber::HomeTeam, 1), true, 1);
    battle.InitialPlayerConfigs.emplace_back(PlayerType::AI, MakeOpponent(level, library),
                                             colors.GetPlayerColor(TeamNumber::AwayTeam, 1), false);
    // Each team config keeps a pointer to its colours, so the colors object must outlive the
    // config.
    for (const TeamNumber team : {TeamNumber::HomeTeam, TeamNumber::AwayTeam})
        battle.InitialTeamConfigs.push_back({team, &colors.TeamColors(team)});
    battle.InitialTeamAllianceMapper.AddDeclaredBelligerent(TeamNumber::AwayTeam, TeamNumber::HomeTeam, true);
    return battle;
}

std::shared_ptr<const MapData> LoadBattleMap(Assets& assets, const std::string& mapId)
{
    // Map is built from Document, so Document has to be declared first: members are initialised in
    // the order of their declaration.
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
    // The returned pointer shares ownership of the whole BattleMap but points at its Map, so the
    // document lives as long as anyone holds the map.
    return {map, &map->Map};
}
