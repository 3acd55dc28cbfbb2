#pragma once
#include "schema/profile_forms.h"

#include <string>

namespace QvSim
{
class Nexus;
}

// What a victory means to the player: who can lead his team now, what his new level is good for and where his first
// coins can be spent, or else how the battle went.
struct Victory {
    const Profile::XResponseT& Received;
    std::string NewLeader; // or nobody
    bool BringsFirstCoins = false;
    int Coins = 0;                       // that the player has now
    int Seconds = 0;                     // that it took
    const QvSim::Nexus* Nexus = nullptr; // the player's own
    int SlugsLeft = 0;

    std::string Words() const;

private:
    std::string HowItWent() const;
};
