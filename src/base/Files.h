#pragma once
#include "base/Result.h"

#include <string>
#include <string_view>
#include <vector>

// Whole files. Paths are UTF-8.
namespace Files
{
enum class ReadProblem { FolderMissing, FileMissing, Unreadable };

Result<std::string, ReadProblem> Read(const std::string& path);

// Makes the folder if need be, writes beside the file, syncs and renames: whatever happens, the old content or the new
// one is there. False, and a line in the log, if it failed.
enum class Readers { Everybody, OwnerOnly }; // of this machine's users: keys are for the owner alone
bool Write(const std::string& path, std::string_view content, Readers readers = Readers::Everybody);

// A free name beside a file, for one that is kept: "name.why", or with a number behind it.
std::string FreeNameBeside(const std::string& path, const std::string& why);

// Renames a file that can't be used, so that nothing writes over it: "name.unreadable", or with a number behind it.
// Gives the new path, or nothing when that failed.
std::string SetAside(const std::string& path);

// The names of the files directly in a folder, in name order; none when there is no such folder.
std::vector<std::string> List(const std::string& folder);

// Where all that belongs to the player is kept. Tests name a folder of their own, and so does whoever starts the game
// where nothing around it tells one, as on phones.
const std::string& PlayerFolder();
bool IsPlayerFolderKnown();
void SetPlayerFolder(std::string folder);
} // namespace Files
