// Plays a battle from a file and prints what happens: `battle FILE [--quiet]`. The file's form stands in
// docs/battle-files.md. It needs the built content: the folder `content` beside the program, or GAME_CONTENT.
#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/EventText.h"
#include "sim/battles/StateHash.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <sstream>

namespace
{
std::string ReadFile(const char* name)
{
    std::ifstream file(name, std::ios::binary);
    if (!file)
        throw std::runtime_error(std::string("Can't read ") + name);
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

void Play(const char* fileName, bool isQuiet)
{
    const std::string text = ReadFile(fileName);
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(text, text.size());
    if (!file)
        throw std::runtime_error(std::string(fileName) + ": " + file.Why());
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(*file, content, *Data::LoadLibrary(content));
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
    const bool isQuiet = count == 3 && std::strcmp(arguments[2], "--quiet") == 0;
    if (count != 2 && !isQuiet) {
        std::cerr << "battle FILE [--quiet]\n";
        return 2;
    }
    std::ios::sync_with_stdio(true);
    try {
        Play(arguments[1], isQuiet);
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
