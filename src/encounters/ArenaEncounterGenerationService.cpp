/*
 * Turns a level or a ready encounter into an ArenaConfig. The overload for a level collects place,
 * opponent and the local player's loadout, then passes them to the other, which starts from
 * HomeAgainstAway and adds the human first and the AI players after. Loadouts come from recipes
 * for the AI and from the saved ones for the player. For a level, a profile without completed
 * nodes changes both sides: neither gets buildings.
 */
#include "encounters/ArenaEncounterGenerationService.h"

#include "items/generation/ItemDefGenerator.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "schema/design_generated.h"

#include <stdexcept>

using namespace QvSim;

namespace
{
// In which nobody has defense towers.
bool IsFirstBattle(const ILocalProfile& profile)
{
    return profile.CompletedNodeIds().empty();
}
} // namespace

ArenaEncounterSetup ArenaEncounterGenerationService::PlaceOf(const Data::LevelSetupData& level)
{
    // Carries over what the level says of the place; the players are added by the caller.
    ArenaEncounterSetup encounter;
    encounter.MapId = Data::Text(level.MapId());
    encounter.EncounterLevel = level.AiLevel();
    encounter.BackgroundAudioID = Data::Text(level.BackgroundAudioId());
    for (const auto* id : Data::Each(level.PossibleTooltipIds()))
        encounter.PossibleTooltipIds.push_back(Data::Text(id));
    return encounter;
}

ArenaConfig ArenaEncounterGenerationService::HomeAgainstAway(const std::string& environmentId,
                                                             ArenaEncounterSetup encounter) const
{
    ArenaConfig battle;
    battle.EnvId = environmentId;
    battle.Setup = std::move(encounter);
    // Place 0 gives the colours of the team itself; players count from 1.
    for (const TeamNumber team : {TeamNumber::HomeTeam, TeamNumber::AwayTeam})
        battle.InitialTeamConfigs.push_back({team, _colors(team, 0)});
    battle.InitialTeamAllianceMapper.AddDeclaredBelligerent(TeamNumber::AwayTeam, TeamNumber::HomeTeam, true);
    return battle;
}

ArenaConfig ArenaEncounterGenerationService::GenerateArenaConfig(ILocalProfile& profile,
                                                                 const Data::LevelSetupData& level) const
{
    ArenaEncounterSetup encounter = PlaceOf(level);
    const std::string loadoutId = Data::Text(level.AiLoadoutId());
    // Without a loadout there is no opponent to build, so an unknown id throws here, while an
    // unknown AI recipe is let pass later.
    const auto loadout = _library.LoadoutRecipes.TryGet(loadoutId);
    if (!loadout)
        throw std::runtime_error("Cannot find " + loadoutId);
    // A reference into the encounter's own list, so the change below reaches the battle. It must
    // be made before the encounter is moved on. The opponent gets the player's level; the level's
    // AiLevel went into EncounterLevel.
    ArenaPlayerBehaviourConfig& opponent =
        encounter.EncounterAiPlayerBehaviourConfigs.emplace_back(GenerateAiArenaPlayerBehaviourConfig(
            TeamNumber::AwayTeam, profile.PlayerLevel(), *loadout, Data::Text(level.AiRecipeId())));
    if (IsFirstBattle(profile)) // one would stop whoever has not learnt yet that energy buys slugs
        opponent.PlayerItemLoadout.Buildings.Clear();
    return GenerateArenaConfig(Data::Text(level.EnvId()), profile.PlayerLevel(), std::move(encounter),
                               GetLocalPlayerItemLoadout(profile));
}

ArenaConfig ArenaEncounterGenerationService::GenerateArenaConfig(const std::string& environmentId, int playerLevel,
                                                                 ArenaEncounterSetup encounter,
                                                                 PlayerItemLoadout loadout) const
{
    const auto add = [this](ArenaConfig& battle, PlayerType type, const ArenaPlayerBehaviourConfig& player, int place) {
        battle.InitialPlayerConfigs.emplace_back(type, player, _colors(player.TeamNumber, place),
                                                 type == PlayerType::HumanPlayer, player.ExplicitPlayerNumber);
    };
    // The encounter is moved into battle.Setup, so the loop below reads the AI players from there.
    ArenaConfig battle = HomeAgainstAway(environmentId, std::move(encounter));
    add(battle, PlayerType::HumanPlayer,
        {.ExplicitPlayerNumber = 1,
         .PlayerLevel = playerLevel,
         .TeamNumber = TeamNumber::HomeTeam,
         .PlayerItemLoadout = std::move(loadout)},
        1);
    // The human already holds place 1 at home, hence the start at 1 and 0 and the count before
    // use. One ally and two opponents get home 2, away 1 and away 2.
    int atHome = 1, away = 0;
    for (const ArenaPlayerBehaviourConfig& player : battle.Setup.EncounterAiPlayerBehaviourConfigs)
        add(battle, PlayerType::AI, player, player.TeamNumber == TeamNumber::HomeTeam ? ++atHome : ++away);
    return battle;
}

ArenaPlayerBehaviourConfig ArenaEncounterGenerationService::GenerateAiArenaPlayerBehaviourConfig(
    TeamNumber team, int playerLevel, const Data::LoadoutRecipeData& loadout, const std::string& aiRecipeId,
    std::optional<PlayerNumber> explicitPlayerNumber) const
{
    ArenaPlayerBehaviourConfig player{.ExplicitPlayerNumber = explicitPlayerNumber,
                                      .PlayerLevel = playerLevel,
                                      .TeamNumber = team,
                                      .PlayerItemLoadout = LoadoutFromRecipe(loadout, playerLevel, _library)};
    // An empty or unknown id is no error: the player is returned with loadout and level, and keeps
    // the default conditions.
    const auto recipe = aiRecipeId.empty() ? nullptr : _library.AiRecipes.TryGet(aiRecipeId);
    if (!recipe)
        return player;
    player.StartingPlayerConditions = {recipe->AiEnergy(), recipe->AiWorkers(), recipe->AiDefenseTowers(),
                                       recipe->AiUnitTowers(), Fixed(recipe->AiMPEnergyMultiplier())};
    // A recipe with neither strategies nor tasks still sets the starting conditions, but leaves
    // AISetup as it was.
    if (Data::Len(recipe->AiStrategies()) > 0 || Data::Len(recipe->AIScriptableTask()) > 0)
        player.AISetup = EncounterSetup::AISetup(recipe, aiRecipeId);
    return player;
}

PlayerItemLoadout ArenaEncounterGenerationService::GetLocalPlayerItemLoadout(ILocalProfile& profile,
                                                                             int savedLoadoutIndex) const
{
    const auto saved = profile.Inventory.Loadouts.AllSavedLoadouts();
    // An index outside the saved loadouts gives an empty loadout, without the tower added below.
    if (savedLoadoutIndex < 0 || savedLoadoutIndex >= static_cast<int>(saved.size()))
        return {};
    PlayerItemLoadout loadout(saved[static_cast<std::size_t>(savedLoadoutIndex)], profile.Inventory, _items);
    if (!IsFirstBattle(profile))
        return WithTower(std::move(loadout), profile.PlayerLevel());
    // Empties the slots even where the saved loadout has buildings, to match the opponent in the
    // first battle.
    loadout.Buildings.Clear();
    return loadout;
}

PlayerItemLoadout ArenaEncounterGenerationService::WithTower(PlayerItemLoadout loadout, int playerLevel) const
{
    // Buildings already equipped are kept as they are. If no tower can be created, the loadout is
    // returned without one.
    if (loadout.Buildings.NumEquipped() == 0)
        if (auto tower = _items.TryCreateBuilding(ItemDefGenerator(_library).GenerateSpecificItem(
                Data::ItemCategoryType::Building, Data::ItemRarityType::Normal, playerLevel, "bldg_basic")))
            loadout.Buildings.Set(std::move(tower), 0);
    return loadout;
}
