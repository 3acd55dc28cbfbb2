#pragma once
#include <cstdint>

enum class LocalGameOverReasonType : std::int32_t { Forfeit = 0, OpponentForfeit = 1, Victory = 2, Loss = 3 };

// How a battle ended for the player of this device.
struct GameOverOutcome {
    LocalGameOverReasonType LocalGameOverReason{};

    bool LocalPlayerVictorious() const
    {
        return LocalGameOverReason == LocalGameOverReasonType::OpponentForfeit ||
               LocalGameOverReason == LocalGameOverReasonType::Victory;
    }
};

struct GameSummary {
    GameOverOutcome Outcome;
    float MatchElapsedSeconds = 0;
};
