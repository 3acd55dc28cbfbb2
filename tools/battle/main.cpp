// Plays a battle from a file and prints what happens, or lets computer opponents play each other (Tournament.cpp) or a
// scripted player (Campaign.cpp, CasualPlayer.cpp). The file's form stands in docs/battle-files.md. It needs the built
// content: the folder `content` beside the program, or GAME_CONTENT.
#include "Campaign.h"
#include "Tournament.h"

#include "base/Files.h"
#include "data/ContentFolder.h"
#include "items/loadouts/LoadoutOfBattlePlayer.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/battles/EventText.h"
#include "sim/battles/StateHash.h"
#include "sim/commands/CommandText.h"

#include <algorithm>
#include <charconv>
#include <cstdio>
#include <functional>
#include <iostream>

namespace
{
using Words = std::vector<std::string>;

constexpr const char* Usage =
    R"(battle FILE                            prints every event, refused orders, and the state hash at chosen frames
battle FILE --quiet                    prints those hashes, and how many events there were
battle FILE --hashes                   prints the hash of every frame
battle FILE --full-hashes              prints that of the whole state of every frame
battle FILE --state FRAME              prints the whole state after a frame, field by field
battle --tournament                    lets every computer opponent play every other on every map
battle --match MAP RECIPE RECIPE LOADOUT
                                       tells one of those battles
battle --kinds                         lets every slug kind fight every other
battle --campaign [STYLE [LEVEL]]      lets a hundred scripted players go through the campaign
battle --party [STYLE [LEVEL]]         the same in twos, as online
battle --zones [STYLE]                 lets them fight in the hub's zones, each when it opens
battle --story LEVEL [STYLE [ROUND]]   tells one of those battles, on a level or in a zone
)";

struct WrongUse : std::runtime_error {
    using runtime_error::runtime_error;
};

std::int64_t ReadNumber(const std::string& word)
{
    std::int64_t number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size() || number < 0)
        throw WrongUse(word + " is no number");
    return number;
}

void PrintEvents(QvSim::Battle& battle)
{
    for (const QvSim::SimEvent* event : battle.World().Events.AllEvents())
        std::cout << battle.Frame << ' ' << QvSim::EventText(*event) << '\n';
}

// To the side: what the battle prints stays the same for whoever reads it.
void PrintRefusedOrders(const QvSim::Battle& battle)
{
    const auto& orders = battle.PlayedOrders();
    for (auto order = orders.rbegin(); order != orders.rend() && order->Frame == battle.Frame; ++order)
        if (order->WasRefused && !order->IsFromOpponent)
            std::cerr << battle.Frame << " refused: " << QvSim::CommandName(order->Command) << ' '
                      << QvSim::WriteCommand(order->Command) << '\n';
}

void PrintHash(std::int64_t frame, std::uint64_t hash)
{
    std::printf("hash %lld %016llx\n", static_cast<long long>(frame), static_cast<unsigned long long>(hash));
}

// Looks at the battle before the first frame, and after each.
void Play(const std::string& fileName, const std::function<void(QvSim::Battle& battle, bool isHashWanted)>& look)
{
    const auto text = Files::Read(fileName);
    if (!text)
        throw std::runtime_error("Can't read " + fileName);
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(*text, text->size());
    if (!file)
        throw std::runtime_error(fileName + ": " + file.Why());
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    QvSim::Battle battle(*file, content, *Data::LoadLibrary(content), LoadoutOfBattlePlayer);
    const auto isHashWanted = [&] {
        return std::ranges::find(file->HashFrames, battle.Frame) != file->HashFrames.end();
    };
    look(battle, isHashWanted());
    while (!battle.IsOver() && battle.Frame < file->FrameLimit) {
        battle.PlayFrame();
        PrintRefusedOrders(battle);
        look(battle, isHashWanted());
    }
    PrintHash(battle.Frame, QvSim::StateHash(battle.World()));
}

void PlayFile(const std::string& file, const Words& options)
{
    const std::string option = options.empty() ? "" : options[0];
    const std::size_t expected = option.empty() ? 0 : option == "--state" ? 2 : 1;
    if (options.size() != expected)
        throw WrongUse(expected == 2 ? "--state wants a frame" : "There is no option " + options.back());

    if (option.empty())
        return Play(file, [](QvSim::Battle& battle, bool isHashWanted) {
            PrintEvents(battle);
            if (isHashWanted)
                PrintHash(battle.Frame, QvSim::StateHash(battle.World()));
        });
    if (option == "--quiet") {
        std::size_t events = 0;
        Play(file, [&](QvSim::Battle& battle, bool isHashWanted) {
            events += battle.World().Events.AllEvents().size();
            if (isHashWanted)
                PrintHash(battle.Frame, QvSim::StateHash(battle.World()));
        });
        std::cout << "events " << events << '\n';
        return;
    }
    if (option == "--hashes")
        return Play(file,
                    [](QvSim::Battle& battle, bool) { PrintHash(battle.Frame, QvSim::StateHash(battle.World())); });
    if (option == "--full-hashes")
        return Play(file,
                    [](QvSim::Battle& battle, bool) { PrintHash(battle.Frame, QvSim::FullStateHash(battle.World())); });
    if (option == "--state")
        return Play(file, [frame = ReadNumber(options[1])](QvSim::Battle& battle, bool) {
            if (battle.Frame == frame)
                for (const QvSim::StateField& field : QvSim::ReadState(battle.World()))
                    std::cout << field.Name << ' ' << field.Value << '\n';
        });
    throw WrongUse("There is no option " + option);
}

void Run(const Words& words)
{
    const std::string& command = words[0];
    const auto word = [&](std::size_t index, const char* otherwise) {
        return index < words.size() ? words[index] : otherwise;
    };
    const auto expect = [&](std::size_t least, std::size_t most) {
        if (words.size() <= least || words.size() > most + 1)
            throw WrongUse(command + " wants other words behind it");
    };
    if (command == "--tournament") {
        expect(0, 0);
        PlayTournament();
    } else if (command == "--match") {
        expect(4, 4);
        TellMatch({words[1], {words[2], words[3]}, words[4]});
    } else if (command == "--kinds") {
        expect(0, 0);
        CompareKinds();
    } else if (command == "--campaign" || command == "--party") {
        expect(0, 2);
        PlayCampaign(word(1, "casual"), word(2, ""), command == "--party");
    } else if (command == "--zones") {
        expect(0, 1);
        PlayZones(word(1, "casual"));
    } else if (command == "--story") {
        expect(1, 3);
        TellBattle(words[1], word(2, "casual"), static_cast<int>(ReadNumber(word(3, "0"))));
    } else if (command.starts_with('-')) {
        throw WrongUse("There is no option " + command);
    } else {
        PlayFile(command, {words.begin() + 1, words.end()});
    }
}
} // namespace

int main(int count, char** arguments)
{
    const Words words(arguments + 1, arguments + count);
    if (!words.empty() && (words[0] == "--help" || words[0] == "-h")) {
        std::cout << Usage;
        return 0;
    }
    try {
        if (words.empty())
            throw WrongUse("What shall be played?");
        Run(words);
    } catch (const WrongUse& wrong) {
        std::cerr << wrong.what() << "\n\n" << Usage;
        return 2;
    } catch (const std::exception& exception) {
        std::cerr << exception.what() << '\n';
        return 1;
    }
}
