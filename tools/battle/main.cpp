// Plays a battle from a file and prints what happens, or lets computer opponents play each other or the campaign. The
// file's form stands in docs/battle-files.md. It needs the built content: the folder `content` beside the program, or
// GAME_CONTENT.
#include "Campaign.h"
#include "Tournament.h"

#include "base/SimulationLCG.h"
#include "data/ContentFolder.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "sim/battles/Battle.h"
#include "sim/battles/EventText.h"
#include "sim/battles/StateHash.h"

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <sstream>

namespace
{
std::string ReadFile(const std::string& name)
{
    std::ifstream file(name, std::ios::binary);
    if (!file)
        throw std::runtime_error("Can't read " + name);
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

QvSim::SimPlayerLoadout MakeLoadout(const QvSim::BattlePlayer& player, const Data::QvDataLibrary& library)
{
    if (player.Loadout.empty())
        return QvSim::LoadoutFromRecords(player, library);
    const Data::Record<Data::LoadoutRecipeData> recipe = library.LoadoutRecipes.TryGet(player.Loadout);
    if (!recipe)
        throw std::runtime_error("There is no loadout recipe " + player.Loadout);
    SimulationLCG::Seed(player.Number); // the same file rolls the same items
    return LoadoutFromRecipe(*recipe, player.Level, library).CreateSimLoadout();
}

void PrintEvents(QvSim::Battle& battle)
{
    for (const QvSim::SimEvent* event : battle.World().Events.AllEvents())
        std::cout << battle.Frame << ' ' << QvSim::EventText(*event) << '\n';
}

void PrintHash(QvSim::Battle& battle)
{
    std::printf("hash %lld %016llx\n", static_cast<long long>(battle.Frame),
                static_cast<unsigned long long>(QvSim::StateHash(battle.World())));
}

void Play(const std::string& fileName, bool isQuiet)
{
    const std::string text = ReadFile(fileName);
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(text, text.size());
    if (!file)
        throw std::runtime_error(fileName + ": " + file.Why());
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(*file, content, *Data::LoadLibrary(content), MakeLoadout);
    const auto print = [&] {
        if (!isQuiet)
            PrintEvents(battle);
        if (std::ranges::find(file->HashFrames, battle.Frame) != file->HashFrames.end())
            PrintHash(battle);
    };
    print();
    while (!battle.IsOver() && battle.Frame < file->FrameLimit) {
        battle.PlayFrame();
        print();
    }
    PrintHash(battle);
}
} // namespace

int main(int count, char** arguments)
{
    const std::vector<std::string> words(arguments + 1, arguments + count);
    const bool isQuiet = words.size() == 2 && words[1] == "--quiet";
    if (words.size() != 1 && !isQuiet) {
        std::cerr << "battle FILE [--quiet]\nbattle --tournament\nbattle --campaign\n";
        return 2;
    }
    try {
        if (words[0] == "--campaign")
            PlayCampaign(MakeLoadout);
        else if (words[0] == "--tournament")
            PlayTournament();
        else
            Play(words[0], isQuiet);
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
