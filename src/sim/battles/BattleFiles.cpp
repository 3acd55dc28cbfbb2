/*
 * Turns a battle file into what a battle starts from, and a battle that has run back into such a
 * file. On the way in, the file's own records join the library first, since computer opponents and
 * loadouts are looked up there; map, teams, players and orders follow, and the first that can't be
 * read throws. On the way out, the request and the played orders take the form that the reading
 * half expects.
 */
#include "sim/battles/BattleFiles.h"

#include "base/Text.h"
#include "data/ContentFolder.h"
#include "data/json/JsonRecords.h"
#include "schema/design_generated.h"
#include "sim/commands/CommandText.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/kinds/WorkerAgentDI.h"
#include "sim/maps/MapData.h"

#include <algorithm>
#include <set>
#include <stdexcept>

namespace QvSim
{

namespace
{
// Passed to ReadJson where the other calls pass the size of the text itself, so orders alone have
// a limit that doesn't grow with them.
constexpr std::size_t GreatestOrderLength = 4096;

// The part that all orders share. ReadCommand takes the fields of the kind from the same text.
struct OrderHead {
    std::int64_t Frame = 0;
    std::string Kind;
    using Fields = FieldsOf<&OrderHead::Frame, &OrderHead::Kind>;
};

struct RecordHead {
    std::string ResId;
    using Fields = FieldsOf<&RecordHead::ResId>;
};

// A failure becomes an exception with both the thing that was read and the reason, so callers can
// use the value at once.
template <class Value>
Value Expect(Result<Value> result, std::string_view what)
{
    if (!result)
        throw std::runtime_error(Format("{0}: {1}", what, result.Why()));
    return std::move(*result);
}

// ---------------------------------------------------------------- reading

template <class Record>
void AddRecords(Data::DataGroup<Record>& group, const std::vector<JsonText>& texts, Data::JsonRecords& reader,
                std::string_view type)
{
    for (const JsonText& json : texts) {
        // The id is read ahead of the record, because the reader wants it beside the text and the
        // group files the record under it.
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

// A map's document, or the name of one of the game's.
void ReadMap(EncounterSetup& request, const std::string& json, const Data::ContentFolder& content)
{
    // A JSON string is a name, and whatever doesn't read as one is taken for a document: "Canyon"
    // in quotes leads to JsonMaps/Canyon. For a document MapId stays empty, by which ToBattleFile
    // knows that it has to write the map out.
    if (const Result<std::string> name = ReadJson<std::string>(json, json.size())) {
        request.MapId = *name;
        const Data::Bytes document = content.Read("JsonMaps/" + *name);
        request.MapData = MapData::Own(Expect(QvEd::ReadMapDocument({document.begin(), document.end()}), *name));
    } else {
        request.MapData = MapData::Own(Expect(QvEd::ReadMapDocument(json), "Map"));
    }
}

void ReadTeams(EncounterSetup& request, const BattleFile& file)
{
    // A set, so that each team comes once and in rising order, however the players stand: teams 2,
    // 1, 2 give 1, 2. A team that the file lists counts even without a player.
    std::set<int> numbers;
    for (const BattlePlayer& player : file.Players)
        numbers.insert(player.Team);
    for (const BattleTeam& team : file.Teams)
        numbers.insert(team.Number);
    request.Teams.assign(numbers.begin(), numbers.end());
    for (const BattleTeam& team : file.Teams) {
        for (const int ally : team.Allies)
            request.Alliances.AddDeclaredAlly(team.Number, ally, false);
        for (const int enemy : team.Enemies)
            request.Alliances.AddDeclaredBelligerent(team.Number, enemy, false);
    }
    // A single entry in Teams switches the default off for all of them: then only what is declared
    // holds.
    if (!file.Teams.empty())
        return;
    // Each direction is a declaration of its own: teams 1, 2 and 3 make six.
    for (const int a : numbers)
        for (const int b : numbers)
            if (a != b)
                request.Alliances.AddDeclaredBelligerent(a, b, false);
}

EncounterSetup::PlayerSetup ReadPlayer(const BattlePlayer& player, SimPlayerLoadout loadout,
                                       const Data::QvDataLibrary& library)
{
    // The starting conditions go in by position, and not in the order of BattlePlayer: after the
    // workers come defense towers, then slug towers. The counts are whole numbers, so a swap would
    // still compile.
    EncounterSetup::PlayerSetup setup{
        .PlayerNumber = player.Number,
        .TeamNumber = player.Team,
        .Type = player.IsComputer || !player.Computer.empty() ? PlayerType::AI : PlayerType::HumanPlayer,
        .PlayerLevel = player.Level,
        .Loadout = std::move(loadout),
        .StartingPlayerConditions = {player.Energy, player.Workers, player.DefenseTowers, player.SlugTowers,
                                     Fixed(player.EnergyMultiplier)},
    };
    // A player with IsComputer but no recipe name skips this: he has the type AI and no AISetup,
    // and his orders come from the file.
    if (!player.Computer.empty()) {
        const Data::Record<Data::AiRecipeData> recipe = library.AiRecipes.TryGet(player.Computer);
        if (!recipe)
            throw std::runtime_error(Format("There is no computer opponent '{0}'", player.Computer));
        setup.AISetup = EncounterSetup::AISetup(recipe, player.Computer);
    }
    return setup;
}

ScheduledOrder ReadOrder(const std::string& json)
{
    // An order has no name to report, so its whole text stands in the message.
    const OrderHead head = Expect(ReadJson<OrderHead>(json, GreatestOrderLength), json);
    return {head.Frame, Expect(ReadCommand(head.Kind, json), json)};
}

// ---------------------------------------------------------------- writing

template <class Kind>
std::vector<BattleItem> WriteItems(const DataInstanceLoadout<Kind>& kinds)
{
    std::vector<BattleItem> items;
    for (const auto& kind : kinds.All)
        items.push_back(kind->ToBattleItem());
    return items;
}

BattlePlayer WritePlayer(const EncounterSetup::PlayerSetup& setup)
{
    const StartingPlayerConditions& start = setup.StartingPlayerConditions;
    const SimPlayerLoadout& loadout = setup.Loadout;
    // Loadout stays empty here, so that the items listed below count and none are rolled anew when
    // the file is read.
    BattlePlayer player{
        .Number = setup.PlayerNumber.Value,
        .Team = setup.TeamNumber.Value,
        .Energy = start.StartingEnergy,
        .SlugTowers = start.StartingSlugTowers,
        .DefenseTowers = start.StartingDefenseTowers,
        .Workers = start.StartingWorkers,
        .EnergyMultiplier = start.MultiplayerEnergyMultiplier.ToFloat(),
        .Computer = setup.AISetup ? setup.AISetup->RecipeId : "",
        .IsComputer = setup.Type == PlayerType::AI,
        .Level = setup.PlayerLevel,
        .Abilities = WriteItems(loadout.Abilities),
        .Slugs = WriteItems(loadout.Slugs),
        .SpecialSlugs = WriteItems(loadout.SpecialSlugs),
        .Buildings = WriteItems(loadout.Buildings),
    };
    // Without a Gorvald the item keeps its default, which has no id and is read as none.
    if (loadout.Gorvald)
        player.Gorvald = loadout.Gorvald->ToBattleItem();
    if (loadout.WorkerData)
        player.Worker = {loadout.WorkerData->ResId, loadout.WorkerData->Level};
    return player;
}

std::vector<BattleTeam> WriteTeams(const EncounterSetup& request)
{
    // Pairs are asked in both directions, since a team may have declared what the other has not. A
    // team gets its entry even when it has declared nothing: once Teams has an entry, ReadTeams no
    // longer makes everyone foes.
    std::vector<BattleTeam> teams;
    for (const TeamNumber number : request.Teams) {
        BattleTeam& team = teams.emplace_back(number.Value);
        for (const TeamNumber other : request.Teams) {
            if (request.Alliances.IsDeclaredAlly(number, other))
                team.Allies.push_back(other.Value);
            if (request.Alliances.IsDeclaredBelligerent(number, other))
                team.Enemies.push_back(other.Value);
        }
    }
    return teams;
}

// The order with its frame and kind before its own fields.
JsonText WriteOrder(const ScheduledOrder& order)
{
    // Joins two JSON objects into one by their text: {"Frame":12,"Kind":"K"} loses its last brace
    // to a comma, and {"A":1} its first, which gives {"Frame":12,"Kind":"K","A":1}. ReadOrder
    // relies on this flat form.
    std::string json = WriteJson(OrderHead{order.Frame, std::string(CommandName(order.Command))});
    json.back() = ',';
    return {json + WriteCommand(order.Command).substr(1)};
}
} // namespace

OpenedBattleFile OpenBattleFile(const BattleFile& file, const Data::ContentFolder& content, Data::QvDataLibrary library,
                                const Battle::LoadoutSource& makeLoadout)
{
    // Has to come before the library moves into its shared and constant place, where nothing can
    // be added any more.
    AddRecords(library, file.Records, content.SchemaFolder());
    OpenedBattleFile opened{.Library = std::make_shared<const Data::QvDataLibrary>(std::move(library))};
    EncounterSetup& request = opened.Request;
    request.FramesPerSecond = file.FramesPerSecond;
    request.OrderDelay = file.OrderDelay;
    request.AdmitsNetworkPlayers = file.Online;
    ReadMap(request, file.Map.Text, content);
    ReadTeams(request, file);
    for (const BattlePlayer& player : file.Players) {
        // Uses opened.Library, not the parameter: that one has been moved from by now.
        auto setup = ReadPlayer(player, makeLoadout(player, *opened.Library), *opened.Library);
        if (player.JoinsAs == 0)
            request.Players.push_back(std::move(setup));
        else
            request.NetworkPlayers.emplace(player.JoinsAs, std::move(setup));
    }
    for (const JsonText& json : file.Orders)
        opened.Orders.push_back(ReadOrder(json.Text));
    return opened;
}

BattleFile ToBattleFile(const Battle& battle)
{
    const EncounterSetup& request = battle.Request();
    // WriteJson puts the name in quotes, by which ReadMap tells it from a document.
    BattleFile file{
        .Map = {request.MapId.empty() ? QvEd::WriteMapDocument(request.MapData->Document()) : WriteJson(request.MapId)},
        .Teams = WriteTeams(request),
        .FramesPerSecond = request.FramesPerSecond,
        .OrderDelay = request.OrderDelay,
        .Online = request.AdmitsNetworkPlayers,
    };
    std::set<int> unnamed; // opponents that the file can't name: their orders stand in it
    for (const EncounterSetup::PlayerSetup& setup : request.Players) {
        file.Players.push_back(WritePlayer(setup));
        // Such a player is read back as AI without a recipe, so nothing but the file can give his
        // orders.
        if (setup.AISetup && setup.AISetup->RecipeId.empty())
            unnamed.insert(setup.PlayerNumber.Value);
    }
    for (const auto& [networkNumber, setup] : request.NetworkPlayers)
        file.Players.emplace_back(WritePlayer(setup)).JoinsAs = networkNumber;
    // Orders of an opponent with a recipe name are left out: the recipe plays again and gives them
    // itself, so they would come twice.
    for (const ScheduledOrder& order : battle.PlayedOrders())
        if (!order.IsFromOpponent || unnamed.contains(BaseOf(order.Command).PlayerNumber))
            file.Orders.push_back(WriteOrder(order));
    return file;
}

} // namespace QvSim
