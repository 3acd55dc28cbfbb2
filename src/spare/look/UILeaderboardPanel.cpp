/*
 * Builds the column of a leaderboard and its lines, and fills a line with a player's rank, name
 * and score. AddUILeaderboardEntry sets the texts and both colours, which Configure relies on, so
 * a line is best made through it.
 */
#include "spare/look/UILeaderboardPanel.h"

#include "engine/ui/Text.h"
#include "look/Build.h"

namespace
{
constexpr Vector2 LineSize{560, 48};
constexpr float RankWidth = 70, ScoreWidth = 130;
} // namespace

void UILeaderboardEntry::Configure(int rank, const std::string& username, int score, EntryType entryType)
{
    Rank->Set(std::to_string(rank));
    Username->Set(username);
    Score->Set(std::to_string(score));
    if (entryType == EntryType::Normal) // it keeps its colours
        return;
    // All three words take the same colour, so the whole line stands out.
    for (Text* words : {Rank, Username, Score})
        words->Style.Color = entryType == EntryType::LocalUser ? LocalColor : OpponentColor;
}

UILeaderboardEntry& AddUILeaderboardEntry(SceneObject& column)
{
    SceneObject& line = column.AddChild("Entry", [](SceneObject& made) {
        auto& entry = made.Add<UILeaderboardEntry>();
        FixSize(entry, LineSize.X, LineSize.Y);
        entry.LocalColor = Look::Better;
        entry.OpponentColor = Look::Worse;
        entry.Rank = &AddWords(made, "Rank", "", Look::TextSize);
        // The first two numbers are the space left free at either side: 560 - 70 = 490 on the
        // right leaves 70 for the rank. The score gets 130 in the same way, and the name the 360
        // between them.
        entry.Rank->Rect().Fill(0, LineSize.X - RankWidth, 0, 0);
        entry.Username = &AddWords(made, "Username", "", Look::TextSize);
        entry.Username->Style.Alignment = TextAlignment::Left;
        entry.Username->Rect().Fill(RankWidth, ScoreWidth, 0, 0);
        entry.Score = &AddWords(made, "Score", "", Look::TextSize);
        entry.Score->Rect().Fill(LineSize.X - ScoreWidth, 0, 0, 0);
    });
    return *line.Get<UILeaderboardEntry>();
}

UILeaderboardPanel& AddUILeaderboardPanel(SceneObject& parent, std::string statName)
{
    SceneObject& column = AddColumn(parent, "Leaderboard", 0);
    auto& panel = column.Add<UILeaderboardPanel>();
    panel.StatName = std::move(statName);
    // The panel sits on the column itself, so lines added to Container stand below one another.
    panel.Container = &column;
    return panel;
}
