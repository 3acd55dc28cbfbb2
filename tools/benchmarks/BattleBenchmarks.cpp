#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/CountedMemory.h"
#include "sim/kinds/ISimSlugInstanceData.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/managers/UnitGroupManager.h"
#include "sim/maps/MapData.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/players/SimTeam.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <optional>

// How long the steps of a battle take in which every slug that the field can hold fights, and whether they make memory.
namespace
{

using namespace QvSim;

BattlePlayer Player(int number)
{
    BattlePlayer player;
    player.Number = player.Team = number;
    player.SlugTowers = player.DefenseTowers = 2;
    for (const char* id : {"slug_cinder", "slug_boulderback", "slug_dotling", "slug_frostbell", "slug_mender"})
        player.Slugs.push_back({id, 5});
    player.Buildings.push_back({"bldg_lobber", 5});
    return player;
}

// Sends slugs of all kinds from both sides until the table is full.
void FillField(SimWorld& world)
{
    while (world.Managers.Units->Table.HasRoom())
        for (const auto& player : world.Players->AllPlayers()) {
            UnitGroup* group = world.Managers.Groups->TrySpawnGroup(*player);
            if (!group)
                return;
            for (const auto& kind : player->Loadout.Slugs.All)
                for (int i = 0; i < 3; ++i)
                    world.Managers.Units->SpawnUnit(*kind, kind->SelfStats, 0, *player, *group);
            const FixedVector2 home = world.Map.GetNexusPosition(player->CurrentTeam->TeamNumber);
            const FixedVector2 enemy = world.Map.GetNexusPosition(3 - player->CurrentTeam->TeamNumber.Value);
            group->SpawnNormal(Lerp(home, enemy, Fixed::Ratio(1, 3)), enemy);
        }
}

// The thick of it lasts some hundred steps; then a nexus falls, or there are no groups left to send.
constexpr int StepsOfOneBattle = 400;

void StepOfFullBattle(benchmark::State& state)
{
    BattleFile file;
    file.Map.Text = "\"map_first_steps\"";
    file.Players = {Player(1), Player(2)};
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    std::optional<Battle> battle;
    std::vector<double> steps;
    steps.reserve(static_cast<std::size_t>(state.max_iterations));
    std::int64_t made = 0, hits = 0;
    for (auto _ : state) {
        if (!battle || battle->Frame == StepsOfOneBattle)
            battle.emplace(file, content, *library);
        FillField(battle->World());
        const std::int64_t madeBefore = MemoryMade;
        const std::clock_t start = std::clock(); // the program's own time: others on the machine don't matter
        battle->PlayFrame();
        steps.push_back(static_cast<double>(std::clock() - start) * 1000 / CLOCKS_PER_SEC);
        state.SetIterationTime(steps.back() / 1000);
        made += MemoryMade - madeBefore;
        hits +=
            std::ranges::count(battle->World().Events.AllEvents(), SimEventType::SlugTookDamage, &SimEvent::EventType);
    }
    std::ranges::sort(steps);
    state.counters["median ms"] = steps[steps.size() / 2];
    state.counters["worst ms"] = steps.back();
    state.counters["hits a step"] = static_cast<double>(hits) / static_cast<double>(steps.size());
    state.counters["memory made"] = static_cast<double>(made);
}

} // namespace

BENCHMARK(StepOfFullBattle)->Iterations(2000)->UseManualTime()->Unit(benchmark::kMillisecond);
