#pragma once
#include "base/TestFolder.h"

enum class TestTeam { OfBeginner, Full };

// A player's folder for one game, with somebody in it who has won a battle: two kinds of slugs, and a Gorvald that
// casts flames. Or he has all that fits into a team. It goes when the game has ended.
struct TestPlayer {
    explicit TestPlayer(TestTeam team = TestTeam::OfBeginner);

    const NewPlayerFolder Folder;
};
