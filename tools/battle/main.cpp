// Plays a battle from a file and prints what happens, or lets computer opponents play each other or the campaign. The
// file's form stands in docs/battle-files.md. It needs the built content: the folder `content` beside the program, or
// GAME_CONTENT.
#include "Campaign.h"
#include "Tournament.h"

#include "data/ContentFolder.h"
#include "items/loadouts/LevelBattleFile.h"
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

// Prints events and the hashes that the file asks for, or with an option: --quiet only those, --hashes that of each
// frame.
void Play(const std::string& fileName, const std::string& option)
{
    const std::string text = ReadFile(fileName);
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(text, text.size());
    if (!file)
        throw std::runtime_error(fileName + ": " + file.Why());
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(*file, content, *Data::LoadLibrary(content), LoadoutOfBattlePlayer);
    const auto print = [&] {
        if (option.empty())
            PrintEvents(battle);
        if (option == "--hashes" || std::ranges::find(file->HashFrames, battle.Frame) != file->HashFrames.end())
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
    const auto word = [&](std::size_t index, const char* otherwise) {
        return index < words.size() ? words[index] : otherwise;
    };
    if (words.empty() || words.size() > 5) {
        std::cerr
            << "battle FILE [--quiet | --hashes]\nbattle --tournament\nbattle --kinds\nbattle --campaign [STYLE]\n"
               "battle --story LEVEL [STYLE [ROUND]]\nbattle --match MAP RECIPE RECIPE LOADOUT\n";
        return 2;
    }
    try {
        if (words[0] == "--campaign")
            PlayCampaign(word(1, "casual"));
        else if (words[0] == "--story")
            TellLevel(word(1, ""), word(2, "casual"), static_cast<unsigned>(std::stoul(word(3, "0"))));
        else if (words[0] == "--tournament")
            PlayTournament();
        else if (words[0] == "--match")
            TellMatch({word(1, ""), {word(2, ""), word(3, "")}, word(4, "")});
        else if (words[0] == "--kinds")
            CompareKinds();
        else
            Play(words[0], word(1, ""));
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
