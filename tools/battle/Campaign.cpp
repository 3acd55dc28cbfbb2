#include "Campaign.h"

#include "BattleStory.h"
#include "CasualPlayer.h"
#include "Habits.h"
#include "base/Text.h"
#include "data/ContentFolder.h"
#include "encounters/CampaignPlayer.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "sim/players/PlayerList.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <stdexcept>

using namespace QvSim;

namespace
{
constexpr int Rounds = 100;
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
void Play(Battle& battle, const PlayStyle& style, int round, Look look)
{
    SimPlayer& player = *battle.World().Players->TryGetPlayer(1);
    player.EnableAIMode(std::make_unique<CasualPlayer>(style, static_cast<unsigned>(round)));
    player.AI->Initialize(battle.World(), player);
    while (!battle.IsOver() && battle.Frame < FrameLimit) {
        battle.PlayFrame();
        look();
    }
}

struct Record {
    int Wins = 0;
    double EarliestLoss = 0;
    double Levels = 0; // of the players, together
    std::vector<double> Minutes;
    Habits Opponent;

    void Play(Battle& battle, const PlayStyle& style, int round)
    {
        Opponent.BeginBattle();
        ::Play(battle, style, round, [&] { Opponent.Watch(battle, 2); });
        Add(battle);
    }
    void Add(const Battle& battle)
    {
        Minutes.push_back(static_cast<double>(battle.Frame) / 600);
        Levels += battle.Request().Players[0].PlayerLevel;
        if (battle.Loser == 2)
            ++Wins;
        else if (EarliestLoss == 0 || Minutes.back() < EarliestLoss)
            EarliestLoss = Minutes.back();
    }
    void Print(const std::string& name)
    {
        std::ranges::sort(Minutes);
        const auto battles = static_cast<int>(Minutes.size());
        std::printf("%-24s level %3.1f  won %3d %%  %4.1f %4.1f %4.1f minutes", name.c_str(), Levels / battles,
                    100 * Wins / battles, Minutes.front(), Minutes[Minutes.size() / 2], Minutes.back());
        if (EarliestLoss > 0)
            std::printf(", lost after %.1f", EarliestLoss);
        std::printf("\n    %s\n", Opponent.Text().c_str());
    }
};
} // namespace

// Whoever loses is taken to win at another time, and goes on with what that gives.
void PlayCampaign(const std::string& styleName, const std::string& onlyLevelId)
{
    const PlayStyle& style = FindStyle(styleName);
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    std::map<std::string, Record> records;
    for (int round = 0; round < Rounds; ++round) {
        CampaignPlayer player(content, *library, round);
        for (const auto& level : library->Levels.AllDataValues()) {
            const std::string id = Data::Text(level->LevelId());
            if (onlyLevelId.empty() || onlyLevelId == id) {
                Battle battle(player.Meet(*level), *library);
                records[id].Play(battle, style, round);
            }
            player.Win(*level);
        }
    }
    for (auto& [id, record] : records)
        record.Print(id);
}

void PlayZones(const std::string& styleName)
{
    const PlayStyle& style = FindStyle(styleName);
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    std::map<std::string, Record> records;
    for (int round = 0; round < Rounds; ++round) {
        CampaignPlayer player(content, *library, round);
        const auto meet = [&](int lowest, int highest) {
            for (const auto& [id, zone] : library->WorldZones.AllPairs())
                if (zone->MinLevel() > lowest && zone->MinLevel() <= highest) {
                    Battle battle(player.Meet(*zone), *library);
                    records[id].Play(battle, style, round);
                }
        };
        int played = 0;
        for (const auto& level : library->Levels.AllDataValues()) {
            player.Win(*level);
            meet(played, player.Profile().PlayerLevel());
            played = player.Profile().PlayerLevel();
        }
        meet(played, LocalProfile::MaxLevel);
    }
    for (auto& [id, record] : records)
        record.Print(id);
}

void TellLevel(const std::string& levelId, const std::string& style, int round)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    CampaignPlayer player(content, *library, round);
    for (const auto& level : library->Levels.AllDataValues()) {
        if (Data::Text(level->LevelId()) != levelId) {
            player.Win(*level);
            continue;
        }
        Battle battle(player.Meet(*level), *library);
        BattleStory story(battle);
        story.TellLoadouts();
        Play(battle, FindStyle(style), round, [&] { story.TellFrame(); });
        std::printf("%s\n", battle.Loser == 2 ? "won" : battle.IsOver() ? "lost" : "no end");
        return;
    }
    throw std::runtime_error("There is no level " + levelId);
}
