/*
 * Works out the folder anew at each call, from the environment or the running program's link.
 */
#include "base/ContentPath.h"

#include <cstdlib>
#include <filesystem>

std::string ContentPath()
{
    if (const char* folder = std::getenv("GAME_CONTENT"))
        return folder;
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
}
