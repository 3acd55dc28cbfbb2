#pragma once
#include "sim/battles/Battle.h"

#include <map>
#include <set>

// Tells a battle in short lines: what a spectator would remember of it.
class BattleStory
{
public:
    BattleStory(QvSim::Battle& battle, const Data::ContentFolder& content) : _battle(battle), _content(content) {}
    static constexpr int StandingsEvery = 150; // frames

    void TellLoadouts(); // what each player brings, with levels
    void TellFrame();    // after each
    void TellThoughts(); // of the computer opponents: how urgent each task is; the one that acts has a star

private:
    void Tell(const QvSim::SimEvent& happened);
    void TellAbilities();
    void TellStandings();
    void Line(int player, const std::string& text);
    std::string WordsOf(const std::string& storyId) const;

    QvSim::Battle& _battle;
    const Data::ContentFolder& _content;
    std::map<int, int> _lost;                          // slugs since the last standings, by player
    std::map<int, int> _nexusTenths;                   // of the health that was told last
    std::map<std::pair<int, std::string>, int> _ranks; // of each player's kinds
    std::set<const void*> _coolingAbilities;           // that have been told
};
