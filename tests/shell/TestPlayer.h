#pragma once
#include <string>

// A player's folder for one game, with somebody in it who has won a battle: two kinds of slugs, and a Gorvald that
// casts flames. It goes when the game has ended.
struct TestPlayer {
    TestPlayer();
    ~TestPlayer();

    const std::string Folder;
};
