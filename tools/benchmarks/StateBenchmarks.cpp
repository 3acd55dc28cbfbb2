#include "data/ContentFolder.h"
#include "data/maps/TileTypeEncoder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/maps/MapData.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"

#include <benchmark/benchmark.h>

#include <optional>

// What it costs to look at the whole state of a battle, and to send many slugs over a long way.
namespace
{

using namespace QvSim;

const Data::QvDataLibrary& Library()
{
    static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    static const std::unique_ptr<Data::QvDataLibrary> library = Data::LoadLibrary(content);
    return *library;
}

EncounterSetup Request(std::shared_ptr<const MapData> map)
{
    EncounterSetup request{.MapData = std::move(map), .Teams = {1, 2}};
    request.Alliances.AddDeclaredBelligerent(1, 2, true);
    BattlePlayer player;
    player.Slugs = {{"slug_cinder", 5}, {"slug_boulderback", 5}, {"slug_dotling", 5}, {"slug_mender", 5}};
    for (const int number : {1, 2})
        request.Players.push_back(
            {.PlayerNumber = number, .TeamNumber = number, .Loadout = LoadoutFromRecords(player, Library())});
    return request;
}

// The longest way that fits: rock walls with gaps at alternating ends.
std::shared_ptr<const MapData> WindingMap(int side)
{
    QvEd::SerializedMapData document{.width = side, .depth = side};
    for (int z = 0; z < side; ++z)
        for (int x = 0; x < side; ++x) {
            const bool isGap = z / 6 % 2 == 0 ? x > side - 6 : x < 5;
            const bool isPath = z % 6 != 5 || isGap;
            document.tiles.push_back(isPath ? TileTypeEncoder::Encode(TileTerrainType::Path, {}, {})
                                            : std::uint16_t{0});
        }
    document.nexii = {{{4, 2}, 1, {}}, {{side - 4, side - 4}, 2, {}}};
    return MapData::Own(std::move(document));
}

void SendGroup(Battle& battle, int count, FixedVector2 target)
{
    SimPlayer& player = *battle.World().Players->AllPlayers()[0];
    player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, count);
    SimCommand_SpawnUnitGroup order;
    order.PlayerNumber = 1;
    order.Target = WaypointTargetData(target);
    battle.Order(order);
}

void OrderOverLongWay(benchmark::State& state)
{
    const auto map = WindingMap(128);
    std::optional<Battle> battle; // outside: to take the last one down is not part of the order
    for (auto _ : state) {
        state.PauseTiming();
        battle.emplace(Request(map), Library());
        SendGroup(*battle, 1, {100, 2}); // in the middle of a battle, somebody has gone somewhere before
        battle->PlayFrame();
        SendGroup(*battle, static_cast<int>(state.range(0)), {60, 62});
        state.ResumeTiming();
        battle->PlayFrame();
        state.PauseTiming();
        if (battle->World().Managers.Units->Table.Count() !=
            std::min<std::int64_t>(state.range(0) + 1, UnitAgent::PoolSize))
            state.SkipWithError("not all have set out");
        state.ResumeTiming();
    }
}

// Beside the step of the same battle: the hash should cost a twentieth of it.
void HashOfFullBattle(benchmark::State& state)
{
    static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const Data::Bytes document = content.Read("JsonMaps/map_first_steps");
    Battle battle(Request(MapData::Own(*QvEd::ReadMapDocument({document.begin(), document.end()}))), Library());
    for (const auto& player : battle.World().Players->AllPlayers())
        for (int group = 0; group < 8; ++group) {
            UnitGroup& slugs = *battle.World().Managers.Groups->TrySpawnGroup(*player);
            for (int i = 0; i < 16; ++i) {
                const ISimSlugInstanceData& kind = player->Loadout.Slugs[i % 4];
                battle.World().Managers.Units->SpawnUnit(kind, kind.SelfStats, 0, *player, slugs);
            }
            slugs.SpawnNormal({10 + group % 4 * 2, 6 + group / 4 * 3}, {14, 8});
        }
    for (int i = 0; i < 10; ++i)
        battle.PlayFrame();
    const bool isStep = state.range(0) == 0;
    for (auto _ : state) {
        if (isStep)
            battle.PlayFrame();
        else
            benchmark::DoNotOptimize(FullStateHash(battle.World()));
    }
    state.SetLabel(isStep ? "a step" : "the hash");
    state.counters["slugs"] = battle.World().Managers.Units->Table.Count();
}

} // namespace

BENCHMARK(OrderOverLongWay)->Arg(1)->Arg(26)->Arg(256)->Iterations(20)->Unit(benchmark::kMillisecond);
BENCHMARK(HashOfFullBattle)->Arg(0)->Iterations(40)->Unit(benchmark::kMicrosecond);
BENCHMARK(HashOfFullBattle)->Arg(1)->Unit(benchmark::kMicrosecond);
