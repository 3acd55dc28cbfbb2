/*
 * Reads recorded battles from the source tree, for tests that replay them.
 */
#pragma once
#include "sim/battles/BattleFile.h"

#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

// A file of a recorded battle: `duel/events.txt`.
inline std::string ReadFixture(const std::string& name)
{
    // Starts from this header's path as the compiler saw it, so the sources must still be there at
    // run time.
    const auto folder = std::filesystem::path(__FILE__).parent_path() / "../../battles";
    std::ifstream file(folder / name, std::ios::binary);
    std::ostringstream text;
    text << file.rdbuf();
    return std::move(text).str();
}

inline QvSim::BattleFile ReadBattle(const std::string& name)
{
    const std::string text = ReadFixture(name + "/battle.json");
    const Result<QvSim::BattleFile> file = ReadJson<QvSim::BattleFile>(text, text.size());
    // Throws rather than returning an empty battle, so the test ends with the reason.
    if (!file)
        throw std::runtime_error(name + ": " + file.Why());
    return *file;
}
