#include "Campaign.h"

#include "BattleStory.h"
#include "CasualPlayer.h"
#include "base/Text.h"
#include "data/ContentFolder.h"
#include "items/loadouts/LevelBattleFile.h"
#include "schema/design_generated.h"
#include "sim/players/PlayerList.h"

#include <algorithm>
#include <cstdio>
#include <stdexcept>

using namespace QvSim;

namespace
{
constexpr unsigned Rounds = 100;
constexpr std::int64_t FrameLimit = 15 * 600;

const PlayStyle& FindStyle(const std::string& name)
{
    const auto style = std::ranges::find(PlayStyle::All(), name, &PlayStyle::Name);
    if (style == PlayStyle::All().end())
        throw std::runtime_error("There is no style " + name);
    return *style;
}

// Calls look() after each frame.
template <class Look>
void Play(Battle& battle, const PlayStyle& style, unsigned round, Look look)
{
    SimPlayer& player = *battle.World().Players->TryGetPlayer(1);
    player.EnableAIMode(std::make_unique<CasualPlayer>(style, round));
    player.AI->Initialize(battle.World(), player);
    while (!battle.IsOver() && battle.Frame < FrameLimit) {
        battle.PlayFrame();
        look();
    }
}
} // namespace

void PlayCampaign(const std::string& styleName)
{
    const PlayStyle& style = FindStyle(styleName);
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    for (const auto& level : library->Levels.AllDataValues()) {
        unsigned wins = 0;
        double earliestLoss = 0;
        std::vector<double> minutes;
        for (unsigned round = 0; round < Rounds; ++round) {
            Battle battle(LevelBattleFile(*level, *library), content, *library, LoadoutOfBattlePlayer);
            Play(battle, style, round, [] {});
            minutes.push_back(static_cast<double>(battle.Frame) / 600);
            if (battle.Loser == 2)
                ++wins;
            else if (earliestLoss == 0 || minutes.back() < earliestLoss)
                earliestLoss = minutes.back();
        }
        std::ranges::sort(minutes);
        std::printf("%-24s %-10s won %3u %%  %4.1f %4.1f %4.1f minutes", Data::Text(level->LevelId()).c_str(),
                    styleName.c_str(), 100 * wins / Rounds, minutes.front(), minutes[Rounds / 2], minutes.back());
        if (earliestLoss > 0)
            std::printf(", lost after %.1f", earliestLoss);
        std::printf("\n");
    }
}

void TellLevel(const std::string& levelId, const std::string& style, unsigned round)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    const auto level = library->Levels.TryGet(levelId);
    if (!level)
        throw std::runtime_error("There is no level " + levelId);
    Battle battle(LevelBattleFile(*level, *library), content, *library, LoadoutOfBattlePlayer);
    BattleStory story(battle);
    Play(battle, FindStyle(style), round, [&] { story.TellFrame(); });
    std::printf("%s\n", battle.Loser == 2 ? "won" : battle.IsOver() ? "lost" : "no end");
}
