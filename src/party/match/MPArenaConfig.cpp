#include "party/match/MPArenaConfig.h"

#include "base/Log.h"
#include "base/SimulationLCG.h"
#include "encounters/ArenaEncounterGenerationService.h"
#include "engine/container/Container.h"
#include "items/loadouts/MsgData_PlayerLoadout.h"
#include "look/assets/GameAssetsScriptable.h"
#include "online/messages/Heard.h"
#include "party/MPPartyService.h"
#include "party/player/MPCommunicator.h"
#include "party/player/PlayerCommunicatorDirectory.h"
#include "schema/design_generated.h"
#include "schema/items_forms.h"

using namespace QvSim;

namespace
{
// What this game can't make is passed over, on every device alike.
PlayerItemLoadout CreatePlayerItemLoadout(const MsgData_PlayerLoadout& told, const Data::QvDataLibrary& library)
{
    const ItemInstanceFactory factory(library);
    PlayerItemLoadout loadout;
    loadout.Gorvald = factory.TryCreateGorvald(told.Gorvald.ToDataT());
    if (!loadout.Gorvald)
        throw std::runtime_error("Missing Gorvald information");
    const auto add = [](auto& slots, auto item) {
        if (item)
            slots.TryAdd(std::move(item));
    };
    for (const MsgData_ItemInstance& slug : told.Slugs)
        add(loadout.Slugs, factory.TryCreateSlug(slug.ToDataT()));
    for (const MsgData_ItemInstance& ability : told.Abilities)
        add(loadout.GorvaldAbilities, factory.TryCreateGorvaldAbility(ability.ToDataT()));
    for (const MsgData_ItemInstance& building : told.Buildings)
        add(loadout.Buildings, factory.TryCreateBuilding(building.ToDataT()));
    return loadout;
}

// That of this id, or the first there is, with a warning.
template <class Record>
std::string IdOrFirst(const Data::DataGroup<Record>& group, const std::string& id, std::string_view warning)
{
    if (group.TryGet(id))
        return id;
    Log::Warning(Format(warning, id));
    return group.AllPairs().front().first;
}

ArenaPlayerConfig GenerateOpponent(const Data::LevelSetupData& level, Container& services)
{
    const auto& library = services.Get<Data::QvDataLibrary>();
    const std::string loadoutId = IdOrFirst(library.LoadoutRecipes, Data::Text(level.AiLoadoutId()),
                                            "Did not find loadout: {0}. Using default loadout instead");
    const std::string recipeId = IdOrFirst(library.AiRecipes, Data::Text(level.AiRecipeId()),
                                           "Did not find recipe: {0}. Using default ai recipe instead");
    return {PlayerType::AI,
            services.Get<ArenaEncounterGenerationService>().GenerateAiArenaPlayerBehaviourConfig(
                TeamNumber::AwayTeam, level.AiLevel(), *library.LoadoutRecipes.TryGet(loadoutId), recipeId),
            &services.Get<GameAssetsScriptable>().TeamColors.GetPlayerColor(TeamNumber::AwayTeam, 1), false};
}
} // namespace

const TeamColor& ColorsInParty(int networkPlayer, Container& services)
{
    const int place = std::min(networkPlayer, MPPartyService::MaxConnectedPlayers);
    return services.Get<GameAssetsScriptable>().TeamColors.GetPlayerColor(TeamNumber::HomeTeam, place);
}

ArenaPlayerConfig GeneratePlayerConfig(int networkPlayer, const Network_PlayerLoadout& shown, Container& services)
{
    const auto& party = services.Get<PlayerCommunicatorDirectory>();
    const MPCommunicator* own = party.OwnPlayerCommunicator.Value();
    const MPCommunicator* player = party.Find(networkPlayer);
    ArenaPlayerConfig config(
        PlayerType::HumanPlayer,
        {.PlayerLevel = shown.Value.PlayerLevel,
         .TeamNumber = TeamNumber::HomeTeam,
         .PlayerItemLoadout = CreatePlayerItemLoadout(shown.Value, services.Get<Data::QvDataLibrary>())},
        &ColorsInParty(networkPlayer, services), own && own->PlayerNumber() == networkPlayer);
    if (player)
        config.Name = player->PlayerInformation().PlayerDisplayName.Value().Text();
    else
        Log::Detail("Did not find any communicator with player number: {0}", networkPlayer);
    return config;
}

// What the opponent's recipe leaves open is rolled: in the same order on every device, after the same seed.
std::optional<ArenaConfig> GenerateMPArenaConfig(Container& services)
{
    const MPCommunicator* host = services.Get<PlayerCommunicatorDirectory>().HostCommunicator();
    if (!host)
        return {};
    const auto& library = services.Get<Data::QvDataLibrary>();
    const std::string levelId = host->LevelId.Value().Text();
    const auto level = library.Levels.TryGet(levelId);
    if (!level) {
        Log::Error(Format("Level {0} not found!", Heard{levelId}));
        return {};
    }
    const Network_PlayerLoadout& shown = host->PlayerInformation().Loadout.Value();
    if (!library.Gorvalds.TryGet(shown.Value.Gorvald.ResId)) {
        Log::Error("The host brings no Gorvald.");
        return {};
    }
    SimulationLCG::Seed(host->RandomSeed.Value());
    Log::Detail("Arena Configuration: seed: {0} mapId: {1} envId: {2} aiLooudoutId: {3} aiRecipeId: {4}",
                host->RandomSeed.Value(), Data::Text(level->MapId()), Data::Text(level->EnvId()),
                Data::Text(level->AiLoadoutId()), Data::Text(level->AiRecipeId()));
    for (const MsgData_ItemInstance& ability : shown.Value.Abilities)
        Log::Detail("gorvaldAbility: {0}", Heard{ability.ResId});

    ArenaConfig battle = services.Get<ArenaEncounterGenerationService>().HomeAgainstAway(
        Data::Text(level->EnvId()), ArenaEncounterGenerationService::PlaceOf(*level));
    ArenaPlayerConfig first = GeneratePlayerConfig(host->PlayerNumber(), shown, services);
    first.ExplicitPlayerNumber = first.ArenaPlayerBehaviourConfig.ExplicitPlayerNumber = host->PlayerNumber();
    battle.InitialPlayerConfigs = {std::move(first), GenerateOpponent(*level, services)};
    battle.IsNetworkBattle = true;
    battle.FramesPerSecond = static_cast<int>(host->Object().Session().TickRate());
    battle.OrderDelay = MPSyncHelper::NetworkAdvanceTickOffset;
    return battle;
}
