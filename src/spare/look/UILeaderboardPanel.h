#pragma once
#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "reactive/Task.h"

#include <string>
#include <vector>

class Text;

// A line of a leaderboard.
class UILeaderboardEntry final : public Component
{
public:
    static constexpr bool NeedsRect = true;
    enum class EntryType { Normal, LocalUser, Opponent };

    Text* Rank = nullptr; // set by the template, like what follows
    Text* Username = nullptr;
    Text* Score = nullptr;
    Color LocalColor;
    Color OpponentColor;

    void Configure(int rank, const std::string& username, int score, EntryType entryType);
};
UILeaderboardEntry& AddUILeaderboardEntry(SceneObject& column);

// Who has the most of something. Nobody counts it yet, so its lines are those that are added by hand.
class UILeaderboardPanel final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    std::string StatName; // set by the template, like the next two
    int MaxResults = 20;
    SceneObject* Container = nullptr;

    Task<> Refresh() { return {}; }
};
UILeaderboardPanel& AddUILeaderboardPanel(SceneObject& parent, std::string statName);
