#include "profile/saves/PlayerFolderLock.h"

#include "base/Text.h"

#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <stdexcept>
#include <sys/file.h>
#include <unistd.h>

// The folder itself is locked: there is no file that could be left behind, and one that can't be written locks, too.
PlayerFolderLock::PlayerFolderLock(const std::string& folder)
{
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    _folder = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (_folder < 0 || ::flock(_folder, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK)
        return;
    ::close(_folder);
    throw IsHeld(Format("The game is already running with this player's folder: {0}\n"
                        "To play as somebody else, name another folder in GAME_PLAYER_FOLDER.",
                        folder));
}

PlayerFolderLock::~PlayerFolderLock()
{
    if (_folder >= 0)
        ::close(_folder);
}
