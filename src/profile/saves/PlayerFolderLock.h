#pragma once
#include <stdexcept>
#include <string>

// Holds the player's folder for this process alone, so that two games can't write over each other's saves. It ends with
// the process, however that ends.
class PlayerFolderLock
{
public:
    struct IsHeld : std::runtime_error { // by another process; in words for who reads the log
        using std::runtime_error::runtime_error;
    };
    // Throws IsHeld.
    explicit PlayerFolderLock(const std::string& folder);
    ~PlayerFolderLock();
    PlayerFolderLock(const PlayerFolderLock&) = delete;
    PlayerFolderLock& operator=(const PlayerFolderLock&) = delete;

private:
    int _folder; // below 0: there is none, and nothing can be saved either
};
