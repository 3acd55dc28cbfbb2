#include "sim/battles/Battle.h"

#include "base/Text.h"
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "schema/design_generated.h"
#include "sim/battles/LoadoutFromRecords.h"
#include "sim/commands/CommandText.h"
#include "sim/commands/LocalSimCommandQueue.h"
#include "sim/entities/Nexus.h"
#include "sim/events/NexusEvents.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/TeamManager.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/MapSetup.h"

#include <algorithm>
#include <set>
#include <stdexcept>

namespace QvSim
{

namespace
{
constexpr std::size_t GreatestOrderLength = 4096;

struct OrderHead {
    std::int64_t Frame = 0;
    std::string Kind;
    using Fields = FieldsOf<&OrderHead::Frame, &OrderHead::Kind>;
};

struct RecordHead {
    std::string ResId;
    using Fields = FieldsOf<&RecordHead::ResId>;
};

template <class Value>
Value Expect(Result<Value> result, std::string_view what)
{
    if (!result)
        throw std::runtime_error(Format("{0}: {1}", what, result.Why()));
    return std::move(*result);
}

template <class Record>
void AddRecords(Data::DataGroup<Record>& group, const std::vector<JsonText>& texts, Data::JsonRecords& reader,
                std::string_view type)
{
    for (const JsonText& json : texts) {
        const std::string id = Expect(ReadJson<RecordHead>(json.Text, json.Text.size()), type).ResId;
        group.Add(id, reader.Read<Record>(std::string(type), json.Text, id));
    }
}

void AddRecords(Data::QvDataLibrary& library, const BattleRecords& records, const std::string& schemaFolder)
{
    Data::JsonRecords reader(schemaFolder);
    AddRecords(library.StatusEffects, records.StatusEffects, reader, "StatusEffectData");
    AddRecords(library.SlugAgents, records.SlugAgents, reader, "UnitAgentData");
    AddRecords(library.DefenseTowers, records.DefenseTowers, reader, "DefenseTowerData");
    AddRecords(library.Gorvalds, records.Gorvalds, reader, "GorvaldData");
    AddRecords(library.GorvaldAbilities, records.GorvaldAbilities, reader, "GorvaldAbilityData");
    AddRecords(library.WorkerAgents, records.WorkerAgents, reader, "WorkerAgentData");
    for (const BattleRecipe& opponent : records.AiRecipes)
        library.AiRecipes.Add(opponent.ResId,
                              reader.Read<Data::AiRecipeData>("AiRecipeData", opponent.Recipe.Text, opponent.ResId));
}

EncounterSetup::PlayerSetup MakeSetup(const BattlePlayer& player, SimPlayerLoadout loadout,
                                      const Data::QvDataLibrary& library)
{
    EncounterSetup::PlayerSetup setup;
    setup.PlayerNumber = player.Number;
    setup.TeamNumber = player.Team;
    setup.Loadout = std::move(loadout);
    setup.StartingPlayerConditions.StartingEnergy = player.Energy;
    setup.StartingPlayerConditions.StartingSlugTowers = player.SlugTowers;
    setup.StartingPlayerConditions.StartingDefenseTowers = player.DefenseTowers;
    if (!player.Computer.empty()) {
        const Data::Record<Data::AiRecipeData> recipe = library.AiRecipes.TryGet(player.Computer);
        if (!recipe)
            throw std::runtime_error(Format("There is no computer opponent '{0}'", player.Computer));
        setup.Type = PlayerType::AI;
        setup.AISetup = EncounterSetup::AISetup(recipe);
    }
    return setup;
}
} // namespace

Battle::Battle(const BattleFile& file, const Data::ContentFolder& content, Data::QvDataLibrary library,
               const LoadoutSource& makeLoadout)
    : _library(std::move(library)), _frameSeconds(Fixed::Ratio(1, file.FramesPerSecond))
{
    if (file.FramesPerSecond < 1 || file.FramesPerSecond > 1000)
        throw std::runtime_error("FramesPerSecond has to be from 1 to 1000");
    AddRecords(_library, file.Records, content.SchemaFolder());
    ReadMap(file.Map.Text, content);
    ReadOrders(file.Orders);
    _ordersOfFrame.reserve(64);

    _map = std::make_unique<MapData>(_mapDocument);
    _simulation = std::make_unique<Simulation>(_library, *_map);
    BringInTeams(file);
    SpawnMapObjects(World());
    TeamManager& teams = *World().Managers.TeamManager;
    for (const BattlePlayer& player : file.Players) {
        teams.PlayerNumbers.TryReservePlayerNumber(player.Number);
        teams.IntroducePlayerToGame(MakeSetup(player, makeLoadout(player, _library), _library));
    }
    World().Managers.ResourceGeysers->CreateExtractorsForAllOwnedGeysers();
    _simulation->Start();
}

void Battle::ReadMap(const std::string& json, const Data::ContentFolder& content)
{
    const Result<std::string> name = ReadJson<std::string>(json, json.size());
    if (!name) {
        _mapDocument = Expect(QvEd::ReadMapDocument(json), "Map");
        return;
    }
    const Data::Bytes document = content.Read("JsonMaps/" + *name);
    _mapDocument = Expect(QvEd::ReadMapDocument({document.begin(), document.end()}), *name);
}

void Battle::ReadOrders(const std::vector<JsonText>& orders)
{
    for (const JsonText& json : orders) {
        const OrderHead head = Expect(ReadJson<OrderHead>(json.Text, GreatestOrderLength), json.Text);
        _orders.push_back({head.Frame, Expect(ReadCommand(head.Kind, json.Text), json.Text)});
    }
}

void Battle::BringInTeams(const BattleFile& file)
{
    TeamManager& teams = *World().Managers.TeamManager;
    std::set<int> numbers;
    for (const BattlePlayer& player : file.Players)
        numbers.insert(player.Team);
    for (const BattleTeam& team : file.Teams)
        numbers.insert(team.Number);
    for (const int number : numbers)
        teams.CreateTeam(number);
    for (const BattleTeam& team : file.Teams) {
        for (const int ally : team.Allies)
            teams.Alliances.AddDeclaredAlly(team.Number, ally, false);
        for (const int enemy : team.Enemies)
            teams.Alliances.AddDeclaredBelligerent(team.Number, enemy, false);
    }
    if (!file.Teams.empty())
        return;
    for (const int a : numbers)
        for (const int b : numbers)
            if (a != b)
                teams.Alliances.AddDeclaredBelligerent(a, b, false);
}

void Battle::PlayFrame()
{
    World().Events.ClearEvents();
    ++Frame;
    TakeOrdersOfFrame();
    _simulation->ExecuteFrame(Frame, _frameSeconds, _ordersOfFrame);
    TakeOrdersOfOpponents();
    for (const SimEvent* event : World().Events.AllEvents())
        if (Loser == 0 && event->EventType == SimEventType::NexusDestroyed)
            Loser = event->As<NexusDestroyedEvent>().Nexus->Owner().GetPlayerOwner().PlayerNumber.Value;
}

// By player number, and for each player in the order in which they were given.
void Battle::TakeOrdersOfFrame()
{
    const auto playerOf = [](const SimCommand& order) { return BaseOf(order).PlayerNumber; };
    _ordersOfFrame.clear();
    for (PlannedOrder& planned : _orders)
        if (planned.Frame == Frame)
            _ordersOfFrame.insert(std::ranges::upper_bound(_ordersOfFrame, playerOf(planned.Order), {}, playerOf),
                                  std::move(planned.Order));
    std::erase_if(_orders, [this](const PlannedOrder& planned) { return planned.Frame <= Frame; });
}

void Battle::TakeOrdersOfOpponents()
{
    for (const auto& player : World().Players->AllPlayers()) {
        if (!player->LocalCommandInterface)
            continue;
        for (const SimCommand& order : player->LocalCommandInterface->PendingCommands())
            _orders.push_back({Frame + 1, order});
        player->LocalCommandInterface->ClearPendingCommands();
    }
}

} // namespace QvSim
