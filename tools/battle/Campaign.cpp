#include "Campaign.h"

#include "CasualPlayer.h"
#include "base/Text.h"
#include "data/ContentFolder.h"
#include "sim/events/NexusEvents.h"
#include "sim/players/PlayerList.h"

#include <algorithm>
#include <cstdio>

using namespace QvSim;

namespace
{
constexpr int Rounds = 20;
constexpr std::int64_t FrameLimit = 15 * 600;

BattleFile LevelBattle(const Data::LevelSetupData& level, const Data::QvDataLibrary& library)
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

bool IsWon(Battle& battle)
{
    for (const SimEvent* event : battle.World().Events.AllEvents())
        if (event->EventType == SimEventType::NexusDestroyed)
            return event->As<NexusDestroyedEvent>().Nexus->Owner().GetPlayerOwner().PlayerNumber == 2;
    return false;
}
} // namespace

void PlayCampaign(const Battle::LoadoutSource& makeLoadout)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    for (const auto& level : library->Levels.AllDataValues()) {
        int wins = 0;
        std::vector<double> minutes;
        for (int round = 0; round < Rounds; ++round) {
            Battle battle(LevelBattle(*level, *library), content, *library, makeLoadout);
            SimPlayer& player = *battle.World().Players->TryGetPlayer(1);
            player.EnableAIMode(std::make_unique<CasualPlayer>(static_cast<unsigned>(round)));
            player.AI->Initialize(battle.World(), player);
            while (!battle.IsOver() && battle.Frame < FrameLimit)
                battle.PlayFrame();
            wins += IsWon(battle);
            minutes.push_back(static_cast<double>(battle.Frame) / 600);
        }
        std::ranges::sort(minutes);
        std::printf("%-24s won %3d %%  %4.1f %4.1f %4.1f minutes\n", Data::Text(level->LevelId()).c_str(),
                    100 * wins / Rounds, minutes.front(), minutes[Rounds / 2], minutes.back());
    }
}
