#include "Tournament.h"

#include "BattleStory.h"

#include "data/ContentFolder.h"
#include "encounters/CampaignPlayer.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "sim/battles/OpponentMatch.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <set>

namespace
{

struct Record {
    int Wins = 0;
    int Battles = 0;
};

double Minutes(std::int64_t frames)
{
    return static_cast<double>(frames) / 600;
}

void PrintLengths(const std::string& name, std::vector<std::int64_t> frames)
{
    std::ranges::sort(frames);
    const auto at = [&](std::size_t part) { return Minutes(frames[(frames.size() - 1) * part / 4]); };
    const auto good = std::ranges::count_if(frames, [](std::int64_t f) { return f >= 4 * 600 && f <= 10 * 600; });
    std::printf("%-20s %4zu battles  %4.1f %4.1f %4.1f %4.1f %4.1f minutes  %3.0f %% take 4 to 10\n", name.c_str(),
                frames.size(), at(0), at(1), at(2), at(3), at(4),
                100.0 * static_cast<double>(good) / static_cast<double>(frames.size()));
}

void PrintRanking(const std::map<std::string, Record>& records)
{
    std::vector<std::pair<std::string, Record>> ranking(records.begin(), records.end());
    std::ranges::sort(ranking, std::ranges::greater(), [](const auto& entry) { return entry.second.Wins; });
    for (const auto& [name, record] : ranking)
        std::printf("%-20s won %3d of %d\n", name.c_str(), record.Wins, record.Battles);
}

QvSim::BattlePlayer MakeFighter(int number, const std::string& slugId)
{
    QvSim::BattlePlayer fighter;
    fighter.Number = fighter.Team = number;
    fighter.Computer = "ai_frosty";
    fighter.Energy = 40;
    fighter.SlugTowers = fighter.DefenseTowers = 1;
    fighter.Gorvald = {"gorvald_boots", 7};
    fighter.Slugs = {{slugId, 5}};
    fighter.Buildings = {{"bldg_basic", 5}};
    return fighter;
}

} // namespace

void PlayTournament()
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    std::set<std::string> maps;
    std::vector<std::string> loadouts;
    std::vector<std::string> recipes; // as the campaign brings them, the easiest first
    for (const auto& level : CampaignLevels(*library)) {
        maps.insert(Data::Text(level->MapId()));
        loadouts.push_back(Data::Text(level->AiLoadoutId()));
        if (const std::string recipe = Data::Text(level->AiRecipeId()); !recipe.empty())
            recipes.push_back(recipe);
    }

    std::map<std::string, Record> records;
    std::map<std::string, std::vector<std::int64_t>> lengths;
    std::size_t played = 0;
    for (const std::string& map : maps)
        for (std::size_t a = 0; a < recipes.size(); ++a)
            for (std::size_t b = 0; b < recipes.size(); ++b) {
                const std::string& first = recipes[a];
                const std::string& second = recipes[b];
                if (first == second)
                    continue;
                const QvSim::OpponentMatch match{map, {first, second}, loadouts[played++ % loadouts.size()]};
                const auto result = match.Play(content, *library);
                lengths[map].push_back(result.Frames);
                lengths["all"].push_back(result.Frames);
                if (a + 1 == b || b + 1 == a)
                    lengths["between neighbours"].push_back(result.Frames);
                ++records[first].Battles;
                ++records[second].Battles;
                const std::string names = map + ", " + first + " against " + second + " with " + match.Loadout;
                if (result.Winner != 0)
                    ++records[match.Recipes[static_cast<std::size_t>(result.Winner - 1)]].Wins;
                else
                    std::printf("%s: no end\n", names.c_str());
                if (result.LongestPause > 450)
                    std::printf("%s: somebody idle for %lld s\n", names.c_str(),
                                static_cast<long long>(result.LongestPause / 10));
            }

    for (const auto& [map, frames] : lengths)
        PrintLengths(map, frames);
    PrintRanking(records);
}

void TellMatch(const QvSim::OpponentMatch& match)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    QvSim::Battle battle(match.File(*library), content, *library);
    BattleStory story(battle, content);
    while (!battle.IsOver() && battle.Frame < QvSim::OpponentMatch::FrameLimit) {
        battle.PlayFrame();
        story.TellFrame();
        if (battle.Frame % BattleStory::StandingsEvery == 0)
            story.TellThoughts();
    }
    std::printf("%s\n", battle.IsOver() ? match.Recipes[battle.Loser == 1 ? 1 : 0].c_str() : "no end");
}

void CompareKinds()
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    const auto library = Data::LoadLibrary(content);
    std::map<std::string, Record> records;
    for (const char* map : {"\"map_pond_bend\"", "\"map_crossroads\""})
        for (const auto& first : library->SlugAgents.AllDataValues())
            for (const auto& second : library->SlugAgents.AllDataValues()) {
                const std::array kinds{Data::Text(first->ResId()), Data::Text(second->ResId())};
                if (kinds[0] == kinds[1])
                    continue;
                QvSim::BattleFile file;
                file.Map.Text = map;
                file.Players = {MakeFighter(1, kinds[0]), MakeFighter(2, kinds[1])};
                QvSim::Battle battle(file, content, *library);
                while (!battle.IsOver() && battle.Frame < QvSim::OpponentMatch::FrameLimit)
                    battle.PlayFrame();
                ++records[kinds[0]].Battles;
                ++records[kinds[1]].Battles;
                if (battle.IsOver())
                    ++records[kinds[battle.Loser == 1 ? 1 : 0]].Wins;
            }
    PrintRanking(records);
}
